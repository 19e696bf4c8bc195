#pragma once

#include "engine/draw/Box.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/Event.h"

namespace veloria {

// What the player writes, in one line or several. The text is kept as it was typed, in logical order; "label" shows it,
// "placeholder" while there is none, and "caret", a child of the label, where the next letter goes.
//
// Two taps select a word, a drag whatever it goes over; in a field that isn't used yet, it moves the list around it.
class InputField : public Component, public TapHandler, public DragHandler, public TypingHandler {
 public:
  bool interactable = true;
  bool focused = false;  // as soon as it is shown: the one field of a window
  int limit = 0;         // in UTF-16 units; 0: none
  // As many may be begun by hand; breaks beyond that become blanks. Above 1 the label should wrap.
  int lines = 1;
  // The height up to which a field that wraps grows with its text; beyond it, the text moves with the caret.
  float tallest = 0;
  Ref<RtlText> label;
  Ref<Object> placeholder;
  // After each change. Listeners may write the text, which tells nobody again.
  Event<std::string> changed;
  // The return key, unless a window lies over the field. It begins a new line where several are allowed and nobody
  // listens, with the shift key in any case.
  Event<> submitted;

  const std::string& Text() const { return text_; }
  void SetText(std::string text);
  // Tells nobody.
  void SetSilently(std::string text);
  // How much of the limit is taken: "12 / 85".
  std::string Fullness() const;
  // A red edge until the text changes.
  void ShowError();
  void Focus();
  // To the next field that can be tapped now, or the one before, round and round.
  void GoOn(bool isBack = false) const;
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
  // Puts this in the place of what is selected.
  void Replace(const std::string& text);
  bool HasSelection() const { return caret_ != anchor_; }
  void Select(std::size_t from, std::size_t to);
  // Where the neighbouring letter begins. Behind it, each of its marks is erased alone.
  std::size_t Before(std::size_t index) const;
  std::size_t After(std::size_t index) const;
  // Where an arrow key leads to from there.
  std::size_t Beside(std::size_t index, bool isLeft) const;
  // True at the beginning of a word, and at both ends of the text.
  bool IsAtWord(std::size_t index) const;
  // Where the caret comes to stand one line higher or lower.
  std::size_t Across(std::size_t index, bool isUp) const;
  void MoveCaret(std::string_view key);
  void Erase(const std::string& key);
  void HandOn(void (DragHandler::*tell)(const PointerEvent&), PointerEvent event) const;
  void Paste();
  void Show();
  void ShowState();
  void Grow();
  void ShowCaret();

  std::string text_;
  std::string composition_;
  std::size_t caret_ = 0;   // in bytes
  std::size_t anchor_ = 0;  // the other end of what is selected
  bool hasFocus_ = false;
  bool hasError_ = false;
  bool isTelling_ = false;
  bool isSelecting_ = false;  // by the drag that goes on
  double shownAt_ = 0;
  double tappedAt_ = -1;
  float lowest_ = 0;                                    // the height with one line
  std::optional<std::pair<Gradient, Shadow>> resting_;  // what the box looks like otherwise
  Ref<Object> caretMark_;
};

}  // namespace veloria
