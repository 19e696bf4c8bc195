#pragma once

#include <functional>
#include <optional>

#include "engine/draw/Box.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"

namespace veloria {

// A button. While it is pressed, it sinks with everything on it and becomes darker. While it can't be used, its box is
// flat and its texts are pale.
class Button : public Visual, public PressHandler, public TapHandler {
 public:
  bool interactable = true;
  // Whether this is a back button, which leads to the previous page. Players may tap such buttons quickly to go back
  // through several pages.
  bool leadsBack = false;
  Event<> tap;
  Event<> press;  // raised as soon as the button is pressed, which may also become a drag
  // Called at every tap on any button or switch, after its own listeners. Used to play the sound of a click.
  static inline std::function<void()> anyTap;

  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  void OnTap(const PointerEvent& event) override;
  void OnDisable() override;
  void Join(DrawOrder& order) override;
  static void Describe(Type& type);

 private:
  // The parts of a button's look that change while it is pressed or unusable. They are stored here to be restored
  // afterwards.
  struct Look {
    Color tint;
    float lip;
  };
  struct UsableLook {
    Gradient fill;
    Gradient border;
    float lip;
    float gloss;
    Shadow shadow;
    std::vector<std::pair<Ref<Graphic>, Color>> colors;
  };
  float Depth() const;
  void ShowPressed(float depth);
  void ShowUsable(bool isUsable);

  bool isPressed_ = false;
  double changedAt_ = -1e9;
  std::optional<Look> raised_;
  std::optional<UsableLook> usable_;
};

}  // namespace veloria
