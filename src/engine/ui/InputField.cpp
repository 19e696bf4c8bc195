#include "engine/ui/InputField.h"

#include "base/Unicode.h"
#include "engine/World.h"
#include "engine/platform/Application.h"

namespace veloria {

VELORIA_COMPONENT(InputField)

namespace {

constexpr Color usedBorder = Color::Hex(0x26C9C0);
constexpr Color errorBorder = Color::Hex(0xE0334F);

bool IsInsideCharacter(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

}  // namespace

void InputField::Describe(Type& type) {
  type.Field("interactable", &InputField::interactable);
  type.Field("limit", &InputField::limit);
  type.Field("label", &InputField::label);
  type.OptionalField("placeholder", &InputField::placeholder);
  type.OptionalField("caret", &InputField::caretMark_);
  type.Field("changed", &InputField::changed);
  type.Field("submitted", &InputField::submitted);
  type.Attribute<InputField>(
      "value", [](InputField& field, const FieldContext&, const std::string& text) { field.SetSilently(text); });
}

void InputField::SetSilently(std::string text) {
  text_ = limit > 0 ? Utf16Part(text, 0, static_cast<std::size_t>(limit)) : std::move(text);
  caret_ = text_.size();
  isAllSelected_ = false;
  Show();
}

void InputField::SetText(std::string text) {
  const std::size_t end = text.size();
  Change(std::move(text), end);
}

void InputField::Change(std::string text, std::size_t caret) {
  const std::string old = text_;
  SetSilently(std::move(text));
  caret_ = std::min(caret, text_.size());
  if (text_ == old) return Show();
  hasError_ = false;
  Show();
  if (std::exchange(isTelling_, true)) return;
  changed.Invoke(text_);
  isTelling_ = false;
}

void InputField::ShowError() {
  hasError_ = true;
  Show();
}

void InputField::Focus() { Input::Get().SetFocus(this); }

void InputField::OnDisable() {
  if (hasFocus_) Input::Get().SetFocus(nullptr);
}

void InputField::OnTap(const PointerEvent& event) {
  if (!interactable) return;
  // Asked first: with the focus, a long line moves to its caret.
  const std::size_t index = label->IndexAt(event.position);
  Focus();
  isAllSelected_ = false;
  caret_ = std::min(index, text_.size());
  Show();
}

void InputField::OnFocus(bool hasFocus) {
  hasFocus_ = hasFocus;
  isAllSelected_ = false;
  composition_.clear();
  Show();
}

void InputField::OnText(const std::string& text) {
  composition_.clear();
  const std::string before = isAllSelected_ ? "" : text_.substr(0, caret_);
  const std::string after = isAllSelected_ ? "" : text_.substr(caret_);
  const std::size_t room =
      limit > 0 ? static_cast<std::size_t>(limit) - std::min<std::size_t>(limit, Utf16Length(before + after))
                : std::string::npos;
  const std::string typed = Utf16Part(text, 0, room);
  Change(before + typed + after, before.size() + typed.size());
}

// The field has one line, whatever is pasted.
void InputField::Paste() {
  std::string text = Application::Clipboard();
  std::replace_if(
      text.begin(), text.end(), [](char c) { return static_cast<unsigned char>(c) < ' '; }, ' ');
  if (!text.empty()) OnText(text);
}

void InputField::OnComposition(const std::string& text) {
  composition_ = text;
  Show();
}

void InputField::OnKey(const std::string& name) {
  // While an input method is at work, the keys are its own.
  if (!composition_.empty()) return;
  const bool wasAllSelected = isAllSelected_;
  if (name == "Paste") {
    Paste();
  } else if (name == "SelectAll") {
    isAllSelected_ = !text_.empty();
    Show();
  } else if (name == "Copy" || name == "Cut") {
    if (!wasAllSelected) return;
    Application::SetClipboard(text_);
    if (name == "Cut") Change("", 0);
  } else if (wasAllSelected && (name == "Backspace" || name == "Delete")) {
    Change("", 0);
  } else if (name == "Backspace" && caret_ > 0) {
    const std::size_t from = Before(caret_);
    Change(text_.substr(0, from) + text_.substr(caret_), from);
  } else if (name == "Delete" && caret_ < text_.size()) {
    Change(text_.substr(0, caret_) + text_.substr(After(caret_)), caret_);
  } else if (name == "Left" || name == "Right") {
    isAllSelected_ = false;
    MoveCaret(name == "Left");
  } else if (name == "Home" || name == "End") {
    isAllSelected_ = false;
    caret_ = name == "Home" ? 0 : text_.size();
    Show();
  } else if (name == "Return") {
    submitted.Invoke();
  }
}

std::size_t InputField::Before(std::size_t index) const {
  while (index > 0 && IsInsideCharacter(text_[--index])) {
  }
  return index;
}

std::size_t InputField::After(std::size_t index) const {
  if (index < text_.size()) ++index;
  while (index < text_.size() && IsInsideCharacter(text_[index])) ++index;
  return index;
}

// The arrows go where they point, whichever way the text reads there.
void InputField::MoveCaret(bool isLeft) {
  const float here = label->CaretAt(caret_).x;
  for (const std::size_t candidate : {Before(caret_), After(caret_)}) {
    const float there = label->CaretAt(candidate).x;
    if (isLeft ? there < here : there > here) {
      caret_ = candidate;
      break;
    }
  }
  Show();
}

void InputField::Show() {
  shownAt_ = Time::SinceStart();
  if (label) label->text = text_.substr(0, caret_) + composition_ + text_.substr(caret_);
  if (placeholder) placeholder->SetActive(text_.empty() && composition_.empty());
  ShowState();
  ShowCaret();
}

// The edge and glow of the field's box while it is used or wrong.
void InputField::ShowState() {
  Box* box = GetObject().Find<Box>();
  if (!box || (!hasFocus_ && !hasError_ && !resting_)) return;
  if (!resting_) resting_ = {box->border, box->glow};
  box->border = hasError_ ? errorBorder : hasFocus_ ? usedBorder : resting_->first;
  box->glow = hasFocus_ ? Shadow{usedBorder.WithAlpha(0.45f), {}, 2, 5} : resting_->second;
  if (!hasFocus_ && !hasError_) resting_.reset();
}

void InputField::ShowCaret() {
  if (!label) return;
  Object& line = label->GetObject();
  const Vec2 place = hasFocus_ ? label->CaretAt(caret_ + composition_.size()) : Vec2{};
  // A line that is longer than the field moves along with the caret.
  const Rect view = line.LocalRect();
  const float beyond = hasFocus_ ? place.x - std::clamp(place.x, view.x, view.x + view.width) : 0;
  line.SetAnchoredPosition({-beyond, line.AnchoredPosition().y});
  if (!caretMark_) return;
  const double blinks = (Time::SinceStart() - shownAt_) * 2;
  caretMark_->SetActive(hasFocus_ && (isAllSelected_ || static_cast<int>(blinks) % 2 == 0));
  if (caretWidth_ == 0) caretWidth_ = caretMark_->Size().x;
  Graphic* look = caretMark_->Find<Graphic>();
  if (look) look->color.a = isAllSelected_ ? 0.35f : 1;
  if (isAllSelected_) return CoverAll();
  caretMark_->SetSize({caretWidth_, caretMark_->Size().y});
  caretMark_->SetLocalPosition(place);
}

// The caret grows over the whole text, whichever way its parts read.
void InputField::CoverAll() {
  float left = 1e9f;
  float right = -1e9f;
  for (std::size_t index = 0;; index = After(index)) {
    const float x = label->CaretAt(index).x;
    left = std::min(left, x);
    right = std::max(right, x);
    if (index >= text_.size()) break;
  }
  caretMark_->SetSize({right - left, caretMark_->Size().y});
  caretMark_->SetLocalPosition({(left + right) / 2, label->CaretAt(0).y});
}

void InputField::Animate() {
  if (hasFocus_) ShowCaret();
}

}  // namespace veloria
