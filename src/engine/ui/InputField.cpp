#include "engine/ui/InputField.h"

#include "base/Unicode.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/platform/Application.h"

namespace veloria {

VELORIA_COMPONENT(InputField)

namespace {

constexpr Color usedBorder = Color::Hex(0x26C9C0);
constexpr Color errorBorder = Color::Hex(0xE0334F);
constexpr double secondTap = 0.4;  // the longest pause between the two taps of a double tap, in seconds
constexpr const char* blanks = " \n";

// If the name of a key command begins with `word`, such as "Select", removes this word from the name and returns true.
bool Skip(std::string_view& key, std::string_view word) {
  const bool isThere = key.starts_with(word);
  if (isThere) key.remove_prefix(word.size());
  return isThere;
}

int Breaks(std::string_view text) { return static_cast<int>(std::count(text.begin(), text.end(), '\n')); }

// Allows only `breaks` line breaks in a text. Further ones are replaced by spaces, and so are characters that can't be
// shown.
std::string WithFewBreaks(std::string text, int breaks) {
  for (std::size_t at = 0; (at = text.find("\r\n", at)) != std::string::npos;) text.erase(at, 1);
  for (char& c : text) {
    const bool isKept = c == '\n' && breaks-- > 0;
    if (static_cast<unsigned char>(c) < ' ' && !isKept) c = ' ';
  }
  return text;
}

// A tap on the free space beside a line of text puts the caret at the line's end, also if the line reads from right to
// left.
std::size_t IndexForTap(const Text& label, Vec2 point) {
  const std::size_t index = label.IndexAt(point);
  const auto [first, last] = label.LineOf(index);
  const auto [left, right] = std::minmax({label.CaretAt(first).x, label.CaretAt(last).x});
  const Rect area = label.GetObject().LocalRect();
  const float freeLeft = left - area.x, freeRight = area.x + area.width - right;
  const float x = (label.GetObject().WorldMatrix().Inverse() * Vec3(point)).x;
  const bool isBeside = freeLeft > freeRight ? x < left : freeRight > freeLeft && x > right;
  return isBeside ? last : index;
}

}  // namespace

void InputField::Describe(Type& type) {
  VELORIA_FIELDS(InputField, interactable, focused, limit, lines, tallest, label, changed, submitted);
  VELORIA_OPTIONAL_FIELDS(InputField, placeholder);
  type.OptionalField("caret", &InputField::caretMark_);
  type.Attribute<InputField>(
      "value", [](InputField& field, const FieldContext&, const std::string& text) { field.SetSilently(text); });
}

void InputField::SetSilently(std::string text) {
  text_ = limit > 0 ? Utf16Part(text, 0, static_cast<std::size_t>(limit)) : std::move(text);
  caret_ = anchor_ = text_.size();
  hasError_ = false;
  Show();
}

void InputField::SetText(std::string text) {
  const std::size_t end = text.size();
  Change(std::move(text), end);
}

void InputField::Change(std::string text, std::size_t caret) {
  const std::string old = text_;
  SetSilently(std::move(text));
  caret_ = anchor_ = std::min(caret, text_.size());
  Show();
  if (text_ == old) return;
  if (std::exchange(isTelling_, true)) return;
  changed.Invoke(text_);
  isTelling_ = false;
}

void InputField::ShowError() {
  hasError_ = true;
  Show();
}

std::string InputField::LengthText() const {
  return std::to_string(Utf16Length(text_)) + " / " + std::to_string(limit);
}

void InputField::Focus() { Input::Get().SetFocus(this); }

void InputField::OnEnable() {
  if (focused) Focus();
}

void InputField::OnDisable() {
  if (hasFocus_) Input::Get().SetFocus(nullptr);
}

void InputField::OnTap(const PointerEvent& event) {
  if (!interactable) return;
  // The tapped letter is found before the input field gets the focus, because a long line then scrolls and the letter
  // would lie elsewhere.
  const std::size_t index = std::min(IndexForTap(*label, event.position), text_.size());
  Focus();
  const bool isSecond = Time::SinceStart() - std::exchange(tappedAt_, Time::SinceStart()) < secondTap;
  if (!isSecond) return Select(index, index);
  const std::size_t blank = index == 0 ? std::string::npos : text_.find_last_of(blanks, index - 1);
  Select(blank == std::string::npos ? 0 : blank + 1, std::min(text_.find_first_of(blanks, index), text_.size()));
}

void InputField::OnPotentialDrag(const PointerEvent& event) {
  isSelecting_ = hasFocus_;
  ForwardDrag(&DragHandler::OnPotentialDrag, event);
}

void InputField::OnBeginDrag(const PointerEvent& event) {
  const std::size_t index = std::min(label->IndexAt(event.pressPosition), text_.size());
  isSelecting_ ? Select(index, index) : ForwardDrag(&DragHandler::OnBeginDrag, event);
}

void InputField::OnDrag(const PointerEvent& event) {
  isSelecting_ ? Select(anchor_, std::min(label->IndexAt(event.position), text_.size()))
               : ForwardDrag(&DragHandler::OnDrag, event);
}

void InputField::OnEndDrag(const PointerEvent& event) {
  if (!isSelecting_) ForwardDrag(&DragHandler::OnEndDrag, event);
}

void InputField::ForwardDrag(void (DragHandler::*tell)(const PointerEvent&), PointerEvent event) const {
  event.isHandedOn = true;
  ForEachAbove<DragHandler>(GetObject(), [&](DragHandler& handler) { (handler.*tell)(event); });
}

void InputField::OnFocus(bool hasFocus) {
  hasFocus_ = hasFocus;
  composition_.clear();
  Select(caret_, caret_);
}

void InputField::OnText(const std::string& text) {
  composition_.clear();
  Replace(text);
}

void InputField::Replace(const std::string& text) {
  const std::string before = text_.substr(0, std::min(caret_, anchor_));
  const std::string after = text_.substr(std::max(caret_, anchor_));
  const std::size_t room =
      limit > 0 ? static_cast<std::size_t>(limit) - std::min<std::size_t>(limit, Utf16Length(before + after))
                : std::string::npos;
  const std::string typed = Utf16Part(WithFewBreaks(text, lines - 1 - Breaks(before + after)), 0, room);
  Change(before + typed + after, before.size() + typed.size());
}

void InputField::Select(std::size_t from, std::size_t to) {
  anchor_ = from;
  caret_ = to;
  Show();
}

void InputField::Paste() {
  const std::string text = Application::Clipboard();
  if (!text.empty()) OnText(text);
}

void InputField::OnComposition(const std::string& text) {
  if (!text.empty() && HasSelection()) Replace("");
  composition_ = text;
  Show();
}

void InputField::OnKey(const std::string& name) {
  // While the player composes a word with an input method, for example for Chinese, the input method handles the keys
  // itself.
  if (!composition_.empty()) return;
  if (name == "Paste") {
    Paste();
  } else if (name == "SelectAll") {
    Select(0, text_.size());
  } else if (name == "Tab" || name == "BackTab") {
    FocusNext(name == "BackTab");
  } else if (name == "Copy" || name == "Cut") {
    if (!HasSelection()) return;
    const std::size_t first = std::min(caret_, anchor_);
    Application::SetClipboard(text_.substr(first, std::max(caret_, anchor_) - first));
    if (name == "Cut") Replace("");
  } else if (name.ends_with("Backspace") || name.ends_with("Delete")) {
    Erase(name);
  } else if (lines > 1 && (name == "NewLine" || (name == "Return" && submitted.IsEmpty()))) {
    Replace("\n");
  } else if (name == "Return" || name == "NewLine") {
    // If another window covers the input field, the field still receives the keys, but the player means the return key
    // for that window.
    if (Input::Get().CanBeTapped(GetObject())) submitted.Invoke();
  } else {
    MoveCaret(name);
  }
}

void InputField::FocusNext(bool isBack) const {
  std::vector<InputField*> fields;
  for (const auto& scene : World::Get().Scenes()) {
    for (InputField* field : scene->AllBelow<InputField>()) {
      const bool isFree = field->IsActiveAndEnabled() && field->interactable;
      if (field == this || (isFree && Input::Get().CanBeTapped(field->GetObject()))) fields.push_back(field);
    }
  }
  if (isBack) std::ranges::reverse(fields);
  const auto next = std::ranges::find(fields, this) + 1;
  (next == fields.end() ? fields.front() : *next)->Focus();
}

void InputField::Erase(const std::string& key) {
  if (!HasSelection()) {
    do {
      caret_ = key.ends_with("Backspace") ? Before(caret_) : After(caret_);
    } while (key.starts_with("Word") && !IsAtWord(caret_));
  }
  if (HasSelection()) Replace("");
}

std::size_t InputField::Before(std::size_t index) const {
  std::size_t before = 0;
  for (std::size_t next = 0; next < index; next = NextSign(text_, next)) before = next;
  return before;
}

std::size_t InputField::After(std::size_t index) const { return NextLetter(text_, index); }

bool InputField::IsAtWord(std::size_t index) const {
  const auto isBlank = [this](std::size_t place) { return std::string_view(blanks).find(text_[place]) != text_.npos; };
  return index == 0 || index >= text_.size() || (isBlank(index - 1) && !isBlank(index));
}

// The index of the caret after a step from `index` in the direction of an arrow key, also in words that read the other
// way. Letters that are drawn as one count as one step.
std::size_t InputField::Beside(std::size_t index, bool isLeft) const {
  const float here = label->CaretAt(index).x;
  std::size_t nearest = index;
  float shortest = 1e9f;
  for (std::size_t candidate = 0;; candidate = After(candidate)) {
    const float there = label->CaretAt(candidate).x;
    const float way = isLeft ? here - there : there - here;
    if (way > 0 && way < shortest) {
      shortest = way;
      nearest = candidate;
    }
    if (candidate >= text_.size()) return nearest;
  }
}

std::size_t InputField::Across(std::size_t index, bool isUp) const {
  const float line = label->fontSize * label->lineHeight;
  const Vec2 there = label->CaretAt(index) + Vec2{0, isUp ? line : -line};
  return std::min(label->IndexAt((label->GetObject().WorldMatrix() * Vec3(there)).Xy()), text_.size());
}

void InputField::MoveCaret(std::string_view key) {
  const bool isSelecting = Skip(key, "Select");
  const bool isByWord = Skip(key, "Word");
  const bool isByText = Skip(key, "Text");
  const bool isLeft = key == "Left";
  std::size_t to = caret_;
  if (key == "Home" || key == "End") {
    const auto [first, last] = isByText ? std::pair(std::size_t{0}, text_.size()) : label->LineOf(caret_);
    to = key == "Home" ? first : std::min(last, text_.size());
  } else if (label->wraps && (key == "Up" || key == "Down")) {
    to = Across(to, key == "Up");
  } else if (!isLeft && key != "Right") {
    return;
  } else if (HasSelection() && !isSelecting) {
    // If text is selected, an arrow key moves the caret to the end of the selection to which the arrow points.
    const bool isAnchorLeft = label->CaretAt(anchor_).x < label->CaretAt(caret_).x;
    to = isAnchorLeft == isLeft ? anchor_ : caret_;
  } else {
    std::size_t from = to;
    do {
      to = Beside(from = to, isLeft);
    } while (isByWord && to != from && !IsAtWord(to));
  }
  Select(isSelecting ? anchor_ : to, to);
}

void InputField::Show() {
  shownAt_ = Time::SinceStart();
  if (label) {
    label->text = text_.substr(0, caret_) + composition_ + text_.substr(caret_);
    label->mark = {std::min(caret_, anchor_), std::max(caret_, anchor_), usedBorder.WithAlpha(0.35f)};
  }
  if (placeholder) placeholder->SetActive(text_.empty() && composition_.empty());
  if (tallest > 0) Grow();
  ShowState();
  ShowCaret();
}

// Shows by the edge and glow of the input field's box whether the player is writing in it, or whether its text is
// wrong.
void InputField::ShowState() {
  Box* box = GetObject().Find<Box>();
  if (!box || (!hasFocus_ && !hasError_ && !resting_)) return;
  if (!resting_) resting_ = {box->border, box->glow};
  box->border = hasError_ ? errorBorder : hasFocus_ ? usedBorder : resting_->first;
  box->glow = hasFocus_ ? Shadow{usedBorder.WithAlpha(0.45f), {}, 2, 5} : resting_->second;
  if (!hasFocus_ && !hasError_) resting_.reset();
}

void InputField::Grow() {
  Object& object = GetObject();
  if (lowest_ == 0) lowest_ = object.Size().y;
  const float around = object.Size().y - label->GetObject().Size().y;
  object.SetSize({object.Size().x, std::clamp(label->PreferredHeight() + around, lowest_, std::max(lowest_, tallest))});
}

void InputField::ShowCaret() {
  if (!label) return;
  Object& words = label->GetObject();
  // Without the focus, an input field shows the beginning of its text. In an empty field, the caret stands where the
  // placeholder text begins.
  const RtlText* hint = label->text.empty() && placeholder ? placeholder->Find<RtlText>() : nullptr;
  const Vec2 place = hint ? hint->CaretAt(0) : label->CaretAt(hasFocus_ ? caret_ + composition_.size() : 0);
  // If the text is larger than the input field, it scrolls so that the caret is visible.
  const Rect view = words.LocalRect();
  Vec2 beyond;
  if (hasFocus_) beyond.x = place.x - std::clamp(place.x, view.x, view.x + view.width);
  if (label->wraps) {
    const float half = std::min(label->fontSize * label->lineHeight, view.height) / 2;
    beyond.y = place.y - std::clamp(place.y, view.y + half, view.y + view.height - half);
  }
  words.SetAnchoredPosition({-beyond.x, label->wraps ? -beyond.y : words.AnchoredPosition().y});
  if (!caretMark_) return;
  const double blinks = (Time::SinceStart() - shownAt_) * 2;
  caretMark_->SetActive(hasFocus_ && static_cast<int>(blinks) % 2 == 0);
  caretMark_->SetLocalPosition(place);
}

void InputField::Animate() {
  if (hasFocus_) ShowCaret();
}

}  // namespace veloria
