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

// Takes the typed text while it has the focus.
class TypingHandler {
 public:
  virtual ~TypingHandler() = default;
  virtual void OnFocus(bool hasFocus) = 0;
  virtual void OnText(const std::string& text) = 0;
  // What an input method is still changing; empty when it is done.
  virtual void OnComposition(const std::string& text) = 0;
  virtual void OnKey(const std::string& name) = 0;
};

struct Touch {
  std::int64_t id;
  Vec2 position;
  Vec2 delta;  // in this frame
};

// Turns what the window hears into taps, drags and typed text for components, and answers questions about the present
// frame. Make it after the window; tests call Hear themselves.
class Input {
 public:
  explicit Input(World& world);
  ~Input();
  Input(const Input&) = delete;
  static Input& Get();
  // Hears this window, and opens its input method for text fields.
  void Connect(Window& window);

  // Kept until the next frame begins.
  void Hear(const RawInput& input) { heard_.push_back(input); }

  // --- The pointer: the mouse's left button or the first finger ---
  bool IsPointerHeld() const { return isHeld_; }
  bool WasPointerPressed() const { return wasPressed_; }  // in this frame
  Vec2 PointerPosition() const { return position_; }
  // The topmost object there that takes touches, or null.
  const Object* UnderPointer() { return ObjectAt(position_); }
  // Whether a tap at its middle would hit it now.
  bool CanBeTapped(const Object& object);
  float Wheel() const { return wheel_; }  // notches in this frame, upward
  // All fingers. While there is none, the pointer is the mouse.
  const std::vector<Touch>& Touches() const { return touches_; }

  // A window has come under the finger. Touches that began before it don't answer it, nor does what an impatient finger
  // goes on tapping at the same place, for little more than a second. A key ends that.
  void ExpectNewTap();
  // A window has gone, and what lay below is seen again. What was still meant for the window does nothing there: taps
  // that go on as above, the back key, and any tap if the window has closed by itself.
  void ForgetWindow();
  // Whether this key has just come to lie elsewhere by itself or glides past, so that nobody can have aimed at it yet.
  bool HasJustShifted(const Object& key) const;
  // Whether a tap there would be taken for one that goes on from before.
  bool IsLeftOver(Vec2 place);

  // --- Keys ---
  // In this frame; holding a key doesn't press it again.
  bool WasKeyPressed(const std::string& name) const { return pressedKeys_.contains(name); }
  // The second press of a double one, or one meant for what has just closed, doesn't count.
  bool WasBackPressed() const { return isBack_; }
  bool IsBackAtRest() const;
  bool backLeadsAway = false;  // from a table: it rests until an impatient hand does

  // --- Typing ---
  // Null takes the focus away. A tap elsewhere does so too.
  void SetFocus(TypingHandler* handler);
  bool HasFocus(const TypingHandler& handler) const { return focus_ == &handler; }
  // Whether the last press came from a finger: whoever has a mouse or used a key has a keyboard at hand.
  bool IsByFinger() const { return isByFinger_; }
  // Opens and closes the system's input method; set by whoever has the window.
  std::function<void(const Rect& place)> startTyping;
  std::function<void()> stopTyping;
  // Hears what the mouse has come to point at: text to write in, something to tap, or neither.
  std::function<void(bool isText, bool isKey)> pointed;

 private:
  void Step();
  void Handle(const RawInput& input);
  void Press();
  void PressKey(const std::string& name);
  void Move(Vec2 position);
  void Release();
  void Turn(Vec2 notches, Object* at);
  // Arrows and Page keys do what the wheel does, where nobody writes.
  void TurnByKey(const std::string& name);
  void Point();
  void HandleTouch(const RawInput& input);
  // The topmost object that takes touches here. Small buttons reach further than they are drawn.
  Object* ObjectAt(Vec2 point);
  // For a finger that has come down on this object: what it was sent to, which may have moved away meanwhile.
  Object* Meant(Object* object);
  // What has shifted since then with this object on it.
  const ShiftingKeys* ShiftedSince(double moment, const Object* object) const;
  // Taps that go on at one place mean one key. Another one that has come there counts only as the next row of a list
  // that has moved, or as the next page's way back.
  bool IsLeftOver(Object* object, Vec2 place) const;
  PointerEvent Event(Vec2 delta = {}) const { return {position_, delta, pressPosition_}; }

  std::vector<RawInput> heard_;
  DrawOrder order_;
  Vec2 position_;
  Vec2 pressPosition_;
  double pressedAt_ = -1;
  float wheel_ = 0;
  bool isHeld_ = false;
  bool wasPressed_ = false;
  bool isDragging_ = false;
  bool isByFinger_ = false;
  bool hasMoved_ = false;  // in this frame
  Ref<PressHandler> pressed_;
  Ref<TapHandler> tapped_;
  Ref<DragHandler> dragged_;
  Ref<TapHandler> lastTapped_;
  Ref<DragHandler> lastView_;  // on which that lay
  double lastTap_ = -1;
  double lastRelease_ = -1;
  double turnedAt_ = -1;       // when a window last came or went
  bool isNew_ = false;         // one has come since the last tap that counted
  double surprisedAt_ = -1e9;  // when a window last closed by itself
  double backAt_ = -1e9;       // when the back key last counted, or a window closed
  bool isBack_ = false;
  Ref<TypingHandler> focus_;
  std::vector<Touch> touches_;
  std::set<std::string> heldKeys_;
  std::set<std::string> pressedKeys_;
};

}  // namespace veloria
