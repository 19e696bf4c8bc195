#pragma once

#include "engine/draw/Box.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/Event.h"

namespace veloria {

// A field in which the player writes one or several lines. The text is kept in reading order, as it was typed. The
// object "label" shows it, "placeholder" is shown while it is empty, and "caret", below the label, shows where the next
// letter goes.
//
// Two taps select a word. A drag selects text in a field that has the focus; otherwise it moves the list around the
// field.
class InputField : public Component, public TapHandler, public DragHandler, public TypingHandler {
 public:
  bool interactable = true;
  // whether the field gets the keyboard focus as soon as it is shown; useful for the only field of a window
  bool focused = false;
  // the most characters that the player may write, in UTF-16 units; 0 means that there is no limit
  int limit = 0;
  // The number of lines that the player may write. Further line breaks become spaces. If it is above 1, the label
  // should wrap.
  int lines = 1;
  // The greatest height of an input field that grows with its text. A longer text scrolls inside the field.
  float tallest = 0;
  Ref<RtlText> label;
  Ref<Object> placeholder;
  // Called after each change of the field's text. A listener may change the text without being called again.
  Event<std::string> changed;
  // Called when the player presses the return key, unless another window covers the field. In a field with several
  // lines, the return key begins a new line if this event has no listener. Together with the shift key it always does.
  Event<> submitted;

  const std::string& Text() const { return text_; }
  void SetText(std::string text);
  // Changes the field's text without calling the listeners.
  void SetSilently(std::string text);
  // The number of characters that are written and allowed, such as "12 / 85".
  std::string LengthText() const;
  // Shows a red edge around the field until its text changes.
  void ShowError();
  void Focus();
  // Moves the keyboard focus to the next or previous input field that can be tapped now. After the last field comes the
  // first.
  void FocusNext(bool isBack = false) const;
  bool HasFocus() const { return hasFocus_; }

  void Awake() override { Show(); }
  void OnEnable() override;
  void Animate() override;
  void OnDisable() override;
  void OnTap(const PointerEvent& event) override;
  void OnPotentialDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnFocus(bool hasFocus) override;
  void OnText(const std::string& text) override;
  void OnComposition(const std::string& text) override;
  void OnKey(const std::string& name) override;
  static void Describe(Type& type);

 private:
  void Change(std::string text, std::size_t caret);
  // Replaces the selected part of the field's text.
  void Replace(const std::string& text);
  bool HasSelection() const { return caret_ != anchor_; }
  void Select(std::size_t from, std::size_t to);
  // These functions find the index at which the previous or next letter begins. After a letter with accents or vowel
  // marks, `Before` gives the last mark, so that marks are erased one by one.
  std::size_t Before(std::size_t index) const;
  std::size_t After(std::size_t index) const;
  // Calculates where the caret stands in the text after the left or right arrow key was pressed. `index` is its
  // position before.
  std::size_t Beside(std::size_t index, bool isLeft) const;
  // Whether a word begins at this index of the text. This is also true at both ends of the text.
  bool IsAtWord(std::size_t index) const;
  // The index in the text to which the caret moves when it goes one line up or down.
  std::size_t Across(std::size_t index, bool isUp) const;
  void MoveCaret(std::string_view key);
  void Erase(const std::string& key);
  void ForwardDrag(void (DragHandler::*tell)(const PointerEvent&), PointerEvent event) const;
  void Paste();
  void Show();
  void ShowState();
  void Grow();
  void ShowCaret();

  std::string text_;
  std::string composition_;
  std::size_t caret_ = 0;   // the caret's index in the text, in bytes
  std::size_t anchor_ = 0;  // the end of the selected text that is opposite the caret, as an index in bytes
  bool hasFocus_ = false;
  bool hasError_ = false;
  bool isTelling_ = false;
  bool isSelecting_ = false;  // whether the player is selecting text by the present drag
  double shownAt_ = 0;
  double tappedAt_ = -1;
  float lowest_ = 0;  // the height that the field had at first; it never becomes lower than this
  // The border and glow that the input field's box has while the player isn't writing in it.
  std::optional<std::pair<Gradient, Shadow>> resting_;
  Ref<Object> caretMark_;
};

}  // namespace veloria
