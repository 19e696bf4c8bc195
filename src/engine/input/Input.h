#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/draw/DrawOrder.h"
#include "engine/input/Pointer.h"
#include "engine/input/RawInput.h"

namespace veloria {

class Window;
class World;

// A component that receives the typed text while it has the keyboard focus.
class TypingHandler {
 public:
  virtual ~TypingHandler() = default;
  virtual void OnFocus(bool hasFocus) = 0;
  virtual void OnText(const std::string& text) = 0;
  // Called while an input method is still changing the text that the player types. `text` is the unfinished text, and
  // is empty when the input method is done.
  virtual void OnComposition(const std::string& text) = 0;
  virtual void OnKey(const std::string& name) = 0;
};

struct Touch {
  std::int64_t id;
  Vec2 position;
  Vec2 delta;  // how far the finger has moved in this frame
};

// Turns the window's input into taps, drags and typed text for components, and answers questions about the input of the
// present frame. Must be created after the window. Tests call `Add` to send input themselves.
class Input {
 public:
  explicit Input(World& world);
  ~Input();
  Input(const Input&) = delete;
  static Input& Get();
  // Receives the input of this window from now on, and lets the window open its keyboard for text fields.
  void Connect(Window& window);

  // Takes one piece of input, which is kept until the next frame begins.
  void Add(const RawInput& input) { heard_.push_back(input); }

  // --- The pointer: the mouse's left button or the first finger ---
  bool IsPointerHeld() const { return isHeld_; }
  bool WasPointerPressed() const { return wasPressed_; }  // whether the pointer was pressed in this frame
  Vec2 PointerPosition() const { return position_; }
  // The topmost object below the pointer that takes touches; null if there is none.
  const Object* UnderPointer() { return ObjectAt(position_); }
  // Whether a tap on the middle of this object would reach it now.
  bool CanBeTapped(const Object& object);
  // All fingers on the screen. While there are none, the pointer is the mouse.
  const std::vector<Touch>& Touches() const { return touches_; }

  // Must be called when a window of the game opens. Taps that were meant for what was there before then have no effect
  // on the window: touches that had already begun, and quick taps that go on at the same spot for little more than a
  // second.
  void ExpectNewTap();
  // Must be called when a window of the game closes, and the page below it is seen again. Input that was still meant
  // for the window then has no effect on the page: quick taps that go on at the same spot, the back key, and any tap if
  // the window has closed by itself.
  void ForgetWindow();
  // Whether this button has moved just now, or scrolls by so fast that nobody can have aimed at its present position.
  bool HasJustShifted(const Object& key) const;
  // When a tap last had an effect, in seconds since the start.
  double LastTap() const { return lastTap_; }
  // Whether a tap at this position would be ignored, because it belongs to a series of quick taps that began before a
  // window opened.
  bool IsLeftOver(Vec2 place);

  // --- Keys ---
  // Whether a key was pressed in this frame. A key that is held down counts only in the first frame.
  bool WasKeyPressed(const std::string& name) const { return pressedKeys_.contains(name); }
  // Whether the back key was pressed in this frame. If the key is pressed twice in quick succession, the second press
  // doesn't count. Nor does a press that was meant for a window which has just closed.
  bool WasBackPressed() const { return isBack_; }
  bool IsBackAtRest() const;
  // Whether the back key now leads away from a game table. Then a player who presses it several times in a row doesn't
  // leave the table by mistake: the key has no effect until they have stopped for a moment.
  bool backLeadsAway = false;

  // --- Typing ---
  // Lets a component receive the typed text. Null ends this, and so does a tap outside the component.
  void SetFocus(TypingHandler* handler);
  bool HasFocus(const TypingHandler& handler) const { return focus_ == &handler; }
  // Whether the last press came from a finger. Players who use a mouse or a key have a keyboard, and need none on the
  // screen.
  bool IsByFinger() const { return isByFinger_; }
  // These functions open and close the system's input method, such as an on-screen keyboard. The owner of the window
  // sets them.
  std::function<void(const Rect& place)> startTyping;
  std::function<void()> stopTyping;
  // Called when the mouse pointer has moved to another kind of object: a text field, a button, or neither.
  std::function<void(bool isText, bool isKey)> pointed;

 private:
  void Step();
  void Handle(const RawInput& input);
  void Press();
  void PressKey(const std::string& name);
  void Move(Vec2 position);
  void Release();
  void Turn(Vec2 notches, Object* at);
  // Lets the arrow and Page keys scroll as the mouse wheel does, while nobody writes.
  void TurnByKey(const std::string& name);
  void Point();
  void HandleTouch(const RawInput& input);
  // Finds the topmost object at this position that takes touches. Small buttons can also be hit a little beside their
  // picture.
  Object* ObjectAt(Vec2 point);
  // Finds the object that the player meant to tap. `object` is the one that was hit. If buttons have moved while the
  // finger came down, the player meant the one that lay there before.
  Object* FindIntended(Object* object);
  // Finds the component, such as a list, that has moved this object since the given moment. Gives null if there is
  // none.
  const ShiftingKeys* ShiftedSince(double moment, const Object* object) const;
  // Whether a tap must be ignored because it belongs to a series of quick taps that were meant for another button at
  // the same spot. The next row of a list that has moved, and the back button of the next page, may be tapped in such a
  // series.
  bool IsLeftOver(Object* object, Vec2 place) const;
  PointerEvent Event(Vec2 delta = {}) const { return {position_, delta, pressPosition_}; }

  std::vector<RawInput> heard_;
  DrawOrder order_;
  Vec2 position_;
  Vec2 pressPosition_;
  double pressedAt_ = -1;
  bool isHeld_ = false;
  bool wasPressed_ = false;
  bool isDragging_ = false;
  bool isByFinger_ = false;
  bool hasMoved_ = false;  // whether the pointer has moved in this frame
  Ref<PressHandler> pressed_;
  Ref<PressHandler> lastPressed_;
  Ref<TapHandler> tapped_;
  Ref<DragHandler> dragged_;
  Ref<TapHandler> lastTapped_;
  Ref<DragHandler> lastView_;  // the list or other scrolling view that contained the last tapped object
  double lastTap_ = -1;
  double lastRelease_ = -1;
  double turnedAt_ = -1;       // when a window of the game last opened or closed
  bool isNew_ = false;         // whether a window has opened since the last tap that had an effect
  double surprisedAt_ = -1e9;  // when a window of the game last closed by itself; taps right after that are ignored
  // When the back key last had an effect, or a window closed; a press right after that is ignored.
  double backAt_ = -1e9;
  bool isBack_ = false;
  Ref<TypingHandler> focus_;
  std::vector<Touch> touches_;
  std::set<std::string> heldKeys_;
  std::set<std::string> pressedKeys_;
};

}  // namespace veloria
