#pragma once

#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"
#include "engine/ui/Language.h"

namespace veloria {

// A part of a whole, as the length of the object "bar" below it: progress, or a value to drag when there is a "knob".
// It begins where reading begins.
class Slider : public Component, public PressHandler, public DragHandler, public LanguageListener {
 public:
  bool interactable = true;
  float minimum = 0;
  float maximum = 1;
  bool isWhole = false;  // only whole numbers
  Event<float> changed;

  float Value() const { return value_; }
  void Set(float value);
  // Tells nobody.
  void SetSilently(float value);

  void OnLanguage() override { SetSilently(value_); }
  void Awake() override { SetSilently(value_); }
  void OnPress(const PointerEvent& event) override { Follow(event.position); }
  void OnDrag(const PointerEvent& event) override { Follow(event.position); }
  static void Describe(Type& type);

 private:
  void Follow(Vec2 position);

  float value_ = 0;
  Ref<Object> bar_;
  Ref<Object> knob_;
};

}  // namespace veloria
