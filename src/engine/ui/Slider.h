#pragma once

#include "engine/input/Pointer.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Event.h"

namespace veloria {

// A bar with a "knob" by which the player sets its value.
class Slider : public Bar, public PressHandler, public DragHandler {
 public:
  bool interactable = true;
  bool isWhole = false;  // whether the slider allows only whole numbers
  Event<float> changed;

  void Set(float value) override;
  // Changes the slider's value without calling the listeners of `changed`.
  void SetSilently(float value) { Bar::Set(isWhole ? std::round(value) : value); }

  void OnPress(const PointerEvent& event) override { Follow(event.position); }
  void OnDrag(const PointerEvent& event) override { Follow(event.position); }
  static void Describe(Type& type);

 protected:
  void Show() override;

 private:
  void Follow(Vec2 position);

  Ref<Object> knob_;
};

}  // namespace veloria
