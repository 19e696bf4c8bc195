#pragma once

#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"

namespace veloria {

// A switch that is on or off. The objects "on" and "off" below it show its state.
class Toggle : public Component, public TapHandler {
 public:
  bool interactable = true;
  Event<bool> changed;

  bool IsOn() const { return isOn_; }
  void Set(bool isOn);
  // Changes the state without calling the listeners.
  void SetSilently(bool isOn);

  void Awake() override { SetSilently(isOn_); }
  void OnTap(const PointerEvent& event) override;
  static void Describe(Type& type);

 private:
  bool isOn_ = false;
  Ref<Object> on_;
  Ref<Object> off_;
};

}  // namespace veloria
