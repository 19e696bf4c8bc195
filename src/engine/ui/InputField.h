#pragma once

#include "engine/draw/Box.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/Event.h"

namespace veloria {

// A line that the player writes. The text is kept as it was typed, in logical order; "label" shows it, "placeholder"
// while there is none, and "caret", a child of the label, where the next letter goes.
class InputField : public Component, public TapHandler, public TypingHandler {
 public:
  bool interactable = true;
  int limit = 0;  // in UTF-16 units; 0: none
  Ref<RtlText> label;
  Ref<Object> placeholder;
  // After each change. Listeners may write the text, which tells nobody again.
  Event<std::string> changed;
  // The return key.
  Event<> submitted;

  const std::string& Text() const { return text_; }
  void SetText(std::string text);
  // Tells nobody.
  void SetSilently(std::string text);
  // A red edge until the text changes.
  void ShowError();
  void Focus();
  bool HasFocus() const { return hasFocus_; }

  void Awake() override { Show(); }
  void Animate() override;
  void OnDisable() override;
  void OnTap(const PointerEvent& event) override;
  void OnFocus(bool hasFocus) override;
  void OnText(const std::string& text) override;
  void OnComposition(const std::string& text) override;
  void OnKey(const std::string& name) override;
  static void Describe(Type& type);

 private:
  void Change(std::string text, std::size_t caret);
  // The place of the neighbouring character's start.
  std::size_t Before(std::size_t index) const;
  std::size_t After(std::size_t index) const;
  void MoveCaret(bool isLeft);
  void Paste();
  void Show();
  void ShowState();
  void ShowCaret();
  void CoverAll();

  std::string text_;
  std::string composition_;
  std::size_t caret_ = 0;  // in bytes
  bool hasFocus_ = false;
  bool hasError_ = false;
  bool isTelling_ = false;
  bool isAllSelected_ = false;  // the next key or text takes the place of all
  float caretWidth_ = 0;
  double shownAt_ = 0;
  std::optional<std::pair<Gradient, Shadow>> resting_;  // what the box looks like otherwise
  Ref<Object> caretMark_;
};

}  // namespace veloria
