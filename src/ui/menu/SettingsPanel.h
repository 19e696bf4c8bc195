#pragma once

#include "engine/Component.h"

namespace veloria {

class Slider;
class Text;
class Toggle;

// The page with the player's settings. When a switch is tapped, it changes the setting, and then `Show` updates all
// switches.
class SettingsPanel : public Component {
 public:
  void Show();

  void OnEnable() override { Show(); }
  static void Describe(Type& type);

 private:
  void SetVolume(float volume);
  void GoHome();

  Ref<Toggle> persian_;
  Ref<Toggle> english_;
  Ref<Toggle> music_;
  Ref<Toggle> effects_;
  Ref<Slider> volume_;
  Ref<Text> volumeLabel_;
  Ref<Toggle> vfxOff_;
  Ref<Toggle> vfxLow_;
  Ref<Toggle> vfxHigh_;
  Ref<Text> place_;  // tells at which host the player plays
  Ref<Object> home_;
  Ref<Object> rate_;
};

}  // namespace veloria
