#pragma once

#include "engine/Component.h"

namespace veloria {

class Slider;
class Text;
class Toggle;

// Shows the stored settings on the switches of the settings page. Each switch calls the class that keeps its setting,
// and then `Show`.
class SettingsPanel : public Component {
 public:
  void Show();

  void OnEnable() override { Show(); }
  static void Describe(Type& type);

 private:
  void SetVolume(float volume);

  Ref<Toggle> persian_;
  Ref<Toggle> english_;
  Ref<Toggle> music_;
  Ref<Toggle> effects_;
  Ref<Slider> volume_;
  Ref<Text> volumeLabel_;
  Ref<Toggle> vfxOff_;
  Ref<Toggle> vfxLow_;
  Ref<Toggle> vfxHigh_;
};

}  // namespace veloria
