#include "ScriptedPlayer.h"

#include "base/Unicode.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Image.h"
#include "engine/draw/Tags.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "engine/space/SpaceView.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"

namespace veloria {

namespace {

// Whether a text on the screen equals this word of a test script. In scripts, "_" stands for spaces and line breaks.
bool IsSame(std::string_view text, std::string_view word) {
  return std::ranges::equal(text, word, [](char own, char wanted) {
    return own == wanted || ((own == ' ' || own == '\n') && wanted == '_');
  });
}

// Whether a path such as "settings/close" leads to this object. It names the object and some of its parents; others may
// be left out.
bool EndsWith(const Object& object, std::string_view path) {
  const std::size_t slash = path.rfind('/');
  if (!IsSame(object.name, path.substr(slash + 1))) return false;
  if (slash == std::string_view::npos) return true;
  for (const Object* above = object.Parent(); above; above = above->Parent()) {
    if (EndsWith(*above, path.substr(0, slash))) return true;
  }
  return false;
}

void ForEachShown(const Object& object, const std::function<void(Object&)>& tell) {
  for (const auto& child : object.Children()) {
    if (!child->IsShown() || child->IsDying()) continue;
    tell(*child);
    ForEachShown(*child, tell);
  }
}

const Text* FirstText(const Object& object) {
  if (!object.IsShown()) return nullptr;
  if (const Text* text = object.Find<Text>()) return text;
  for (const auto& child : object.Children()) {
    if (const Text* text = FirstText(*child)) return text;
  }
  return nullptr;
}

bool Shows(const Object& object, const std::string& word) {
  if (!object.IsShown()) return false;
  const Text* text = object.Find<Text>();
  if (text && IsSame(text->text, word)) return true;
  const Image* image = object.Find<Image>();
  if (image && ("/" + image->picture.Name()).ends_with("/" + word)) return true;
  return std::ranges::any_of(object.Children(), [&](const Object* child) { return Shows(*child, word); });
}

// Whether a text on the object equals this word. If the object belongs to a row of a list, all texts of that row count.
bool IsInRowOf(const Object& object, const std::string& word) {
  if (Shows(object, word)) return true;
  for (const Object* item = &object; item; item = item->Parent()) {
    const bool isInGrid = item->Parent() && item->Parent()->name.find(" to ") != std::string::npos;
    if (isInGrid || item->name.starts_with("Cell ")) return Shows(*item, word);
  }
  return false;
}

bool IsWithin(const Object* object, const Object& outer) {
  for (; object; object = object->Parent()) {
    if (object == &outer) return true;
  }
  return false;
}

}  // namespace

void ScriptedPlayer::Run(double seconds) {
  RunUntil(seconds, [] { return false; });
}

bool ScriptedPlayer::RunUntil(double seconds, const std::function<bool()>& condition) {
  for (double run = 0; !condition(); run += frame) {
    if (run >= seconds || world_.HasQuit()) return false;
    runFrame_();
  }
  return true;
}

std::vector<Object*> ScriptedPlayer::AllShown(const std::string& path) const {
  std::vector<Object*> all;
  if (path.ends_with("/..")) {
    for (Object* child : AllShown(path.substr(0, path.size() - 3))) all.push_back(child->Parent());
    return all;
  }
  if (const std::size_t at = path.rfind('@'); at != std::string::npos) {
    all = AllShown(path.substr(0, at));
    std::erase_if(all, [&](const Object* object) { return !IsInRowOf(*object, path.substr(at + 1)); });
    return all;
  }
  for (const auto& scene : world_.Scenes()) {
    ForEachShown(*scene, [&](Object& object) {
      if (EndsWith(object, path)) all.push_back(&object);
    });
  }
  return all;
}

bool ScriptedPlayer::IsShown(const std::string& path) const {
  constexpr std::string_view preference = "pref:";
  if (path.starts_with(preference)) {
    const std::string key = path.substr(preference.size());
    return Preferences::Has(key) && Preferences::GetString(key) != "[]";
  }
  return !AllShown(path).empty();
}

Object& ScriptedPlayer::Find(const std::string& path) const {
  const std::vector<Object*> all = AllShown(path);
  if (all.empty()) throw Error("nothing shown is called " + path);
  if (all.size() == 1) return *all[0];
  std::string names;
  for (std::size_t i = 0; i < std::min<std::size_t>(all.size(), 8); ++i) names += "\n  " + all[i]->Path();
  throw Error(std::to_string(all.size()) + " shown objects are called " + path + ":" + names);
}

std::string ScriptedPlayer::TextOf(const std::string& path) const {
  const Text* text = FirstText(Find(path));
  if (!text) throw Error(path + " shows no text");
  return ToUtf8(ReadMarkedText(text->text, text->hasTags).characters);
}

Vec2 ScriptedPlayer::ReachablePoint(Object& object) const {
  if (const SpaceView* space = object.FindAbove<SpaceView>()) {
    if (const auto point = space->WhereToTouch(object)) return *point;
  }
  const Rect rect = object.WorldRect();
  DrawOrder order;
  order.Collect(world_);
  Graphic* over = nullptr;
  const auto reaches = [&](Vec2 point) {
    Graphic* const top = order.At(point);
    if (top && IsWithin(&top->GetObject(), object)) return true;
    if (!over) over = top;
    return false;
  };
  // Looks for a point of the object that nothing covers, beginning in its middle. Of most cards in a hand only an edge
  // is free. Browsers round where a finger touches, so the first choice is a point with some room on both sides.
  for (const float room : {4.0f, 0.0f}) {
    for (const Vec2 part : {Vec2(0.5f, 0.5f), Vec2(0.12f, 0.5f), Vec2(0.5f, 0.88f), Vec2(0.12f, 0.88f),
                            Vec2(0.88f, 0.5f), Vec2(0.5f, 0.12f), Vec2(0.25f, 0.75f), Vec2(0.06f, 0.7f)}) {
      const Vec2 point = rect.Corner() + rect.Size() * part;
      if (reaches(point) && reaches(point - Vec2{room, 0}) && reaches(point + Vec2{room, 0})) return point;
    }
  }
  throw Error(object.Path() + " can't be touched: " +
              (over ? over->GetObject().Path() + " lies over it" : "nothing there takes touches"));
}

void ScriptedPlayer::Tap(const std::string& path, double seconds) {
  RunUntil(seconds, [&] { return IsShown(path); });
  // Nobody taps a button that is still grey, such as the cinema's before its films are known.
  const auto isGrey = [&] {
    const Button* const button = Find(path).FindAbove<Button>();
    return button && !button->interactable;
  };
  RunUntil(seconds, [&] { return !isGrey(); });
  // If the object has only just appeared or moved, waits a moment before tapping it, as a person would do.
  constexpr double longest = 3;
  RunUntil(longest, [&] { return !Input::Get().HasJustShifted(Find(path)); });
  ScrollTo(Find(path));
  AwaitFree(path, seconds);
  RunUntil(longest, [&] { return !Input::Get().IsLeftOver(ReachablePoint(Find(path))); });
  const double before = Time::SinceStart();
  const bool wasGrey = isGrey();
  Touch(ReachablePoint(Find(path)));
  // A button that has moved away or turned grey below the finger wasn't tapped. A person then taps again.
  const bool isLost = Input::Get().LastTap() < before && IsShown(path) &&
                      (Input::Get().HasJustShifted(Find(path)) || (!wasGrey && isGrey()));
  if (isLost) Tap(path, seconds);
}

// If the object lies beyond the edge of a list, scrolls the list until it is visible.
void ScriptedPlayer::ScrollTo(const Object& object) {
  const ScrollRect* view = object.FindAbove<ScrollRect>();
  if (!view) return;
  const Rect window = view->GetObject().WorldRect(), own = object.WorldRect();
  // How far the list must be scrolled to show the middle of the object; 0 if it is already visible.
  const auto missing = [](float from, float length, float edge, float room) {
    const float middle = from + length / 2;
    if (middle <= edge) return edge - from;
    return middle >= edge + room ? edge + room - from - length : 0;
  };
  const Vec2 way{view->horizontal ? missing(own.x, own.width, window.x, window.width) : 0,
                 view->vertical ? missing(own.y, own.height, window.y, window.height) : 0};
  // For how many seconds the finger rests before it is lifted, so that the list doesn't go on scrolling.
  constexpr double rest = 0.5;
  if (way != Vec2{}) DragFrom(ReachablePoint(view->GetObject()), way, rest);
}

bool ScriptedPlayer::Play(const std::string& paths, const std::string& goal, double seconds) {
  constexpr double pause = 0.2;
  for (double played = 0; played < seconds; played += pause) {
    if (RunUntil(pause, [&] { return IsShown(goal); })) return true;
    const std::optional<Vec2> point = FirstReachable(paths);
    if (point && !Input::Get().IsLeftOver(*point)) Touch(*point);
  }
  return false;
}

void ScriptedPlayer::PlayAlong(const std::string& paths) {
  // How many frames pass from one tap to the next, and for how many of them the finger touches the screen.
  constexpr int pause = 12, press = 3;
  ++framesAlong_;
  if (framesAlong_ % pause == 0) {
    touched_ = FirstReachable(paths);
    if (touched_ && Input::Get().IsLeftOver(*touched_)) touched_.reset();
    if (touched_) window_.PassOn({RawInput::Kind::PointerDown, *touched_});
  } else if (framesAlong_ % pause == press) {
    Release();
  }
}

void ScriptedPlayer::Release() {
  if (touched_) window_.PassOn({RawInput::Kind::PointerUp, *std::exchange(touched_, std::nullopt)});
}

std::optional<Vec2> ScriptedPlayer::FirstReachable(const std::string& paths) const {
  for (std::size_t begin = 0; begin < paths.size();) {
    const std::size_t end = std::min(paths.find('|', begin), paths.size());
    const std::vector<Object*> all = AllShown(paths.substr(begin, end - begin));
    begin = end + 1;
    if (all.empty()) continue;
    try {
      return ReachablePoint(*all.front());
    } catch (const Error&) {
      // Something covers the object at the moment, so the next frame tries again to tap it.
    }
  }
  return std::nullopt;
}

void ScriptedPlayer::Touch(Vec2 point) {
  last_ = [this, point] { Touch(point); };
  window_.PassOn({RawInput::Kind::PointerDown, point});
  Run(0.05);
  window_.PassOn({RawInput::Kind::PointerUp, point});
  Run(0.05);
}

void ScriptedPlayer::AwaitFree(const std::string& path, double seconds) {
  RunUntil(seconds, [&] { return FirstReachable(path).has_value(); });
}

void ScriptedPlayer::Drag(const std::string& path, Vec2 way) {
  AwaitFree(path, patience);
  DragFrom(ReachablePoint(Find(path)), way, frame);
}

void ScriptedPlayer::DragFrom(Vec2 start, Vec2 way, double rest) {
  window_.PassOn({RawInput::Kind::PointerDown, start});
  constexpr int steps = 12;
  for (int i = 1; i <= steps; ++i) {
    Run(frame);
    window_.PassOn({RawInput::Kind::PointerMove, start + way * (static_cast<float>(i) / steps)});
  }
  Run(rest);
  window_.PassOn({RawInput::Kind::PointerUp, start + way});
  Run(frame);
}

void ScriptedPlayer::Seek(const std::string& list, const std::string& path) {
  constexpr float wholeList = 3000, aFewRows = 300;
  constexpr int mostDrags = 30;
  Drag(list, {0, -wholeList});
  Run(0.5);
  for (int i = 0; i < mostDrags && !IsShown(path); ++i) {
    Drag(list, {0, aFewRows});
    Run(0.5);
  }
}

void ScriptedPlayer::Type(const std::string& path, const std::string& text) {
  Tap(path);
  RawInput typed{RawInput::Kind::Text};
  typed.text = text;
  window_.PassOn(typed);
  Run(0.05);
}

void ScriptedPlayer::Press(const std::string& key) {
  if (key == "Escape") RunUntil(2, [] { return !Input::Get().IsBackAtRest(); });
  PressAtOnce(key);
}

void ScriptedPlayer::PressAtOnce(const std::string& key) {
  last_ = [this, key] { PressAtOnce(key); };
  for (const auto kind : {RawInput::Kind::KeyDown, RawInput::Kind::KeyUp}) {
    RawInput input{kind};
    input.text = key;
    window_.PassOn(input);
    Run(frame);
  }
}

void ScriptedPlayer::Repeat(int times, double pause) {
  for (int i = 0; i < times; ++i) {
    Run(pause);
    const std::function<void()> last = last_;
    last();
  }
}

std::string ScriptedPlayer::Tree(const Object* below) const {
  std::string lines;
  const auto write = [&](const Object& object) {
    const Text* own = object.Find<Text>();
    if (!own && !FirstText(object)) return;
    int depth = 0;
    for (const Object* above = object.Parent(); above && above != below; above = above->Parent()) ++depth;
    lines += std::string(static_cast<std::size_t>(depth) * 2, ' ') + object.name + (own ? ": " + own->text : "") + "\n";
  };
  if (below) {
    write(*below);
    ForEachShown(*below, write);
  } else {
    for (const auto& scene : world_.Scenes()) ForEachShown(*scene, write);
  }
  return lines;
}

std::string ScriptedPlayer::Contents(const std::string& path) const {
  std::string lines;
  ForEachShown(Find(path), [&](const Object& object) {
    const Text* text = object.Find<Text>();
    const Image* image = object.Find<Image>();
    lines += object.name + " " + (text ? text->text : "") + (image ? image->picture.Name() : "") + "\n";
  });
  return lines;
}

Picture ScriptedPlayer::Film(int count, double step) {
  constexpr std::size_t gap = 8;  // the space between two screenshots that are put side by side, in pixels
  std::vector<std::uint8_t> strip;
  std::size_t width = 0;
  std::size_t height = 0;
  for (int i = 0; i < count; ++i) {
    if (i > 0) Run(step);
    const Picture moment = window_.Screenshot();
    const std::size_t own = static_cast<std::size_t>(moment.Size().x);
    height = static_cast<std::size_t>(moment.Size().y);
    width = (own + gap) * static_cast<std::size_t>(count);
    strip.resize(width * height * 4);
    const std::vector<std::uint8_t> pixels = moment.Pixels();
    for (std::size_t row = 0; row < height; ++row) {
      const std::size_t place = row * width + (own + gap) * static_cast<std::size_t>(i);
      std::copy_n(pixels.data() + row * own * 4, own * 4, strip.data() + place * 4);
    }
  }
  return Picture::FromPixels(static_cast<int>(width), static_cast<int>(height), strip);
}

}  // namespace veloria
