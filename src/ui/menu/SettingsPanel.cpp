/*
 * Shows the current settings on the page and passes changes of the volume on. `Show` reads each
 * value afresh instead of keeping a copy, and `SetVolume` stores the new volume before it calls
 * `Show`, so the slider and its label follow what was stored. The controls are optional, so each
 * is checked before it is used.
 */
#include "ui/menu/SettingsPanel.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Language.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "services/arrival/HostChoice.h"
#include "ui/VFXManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(SettingsPanel)

void SettingsPanel::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(SettingsPanel, persian_, english_, music_, effects_, volume_, volumeLabel_, vfxOff_, vfxLow_,
                          vfxHigh_, place_, home_, rate_);
  VELORIA_OPERATIONS(SettingsPanel, Show, SetVolume, GoHome);
}

void SettingsPanel::Show() {
  const auto show = [](const Ref<Toggle>& toggle, bool isOn) {
    // Sets the switch silently, since a switch that reported this as a tap would change the
    // setting and lead back to `Show`.
    if (toggle) toggle->SetSilently(isOn);
  };
  show(persian_, LanguageManager::IsFarsi());
  show(english_, !LanguageManager::IsFarsi());
  show(music_, !AudioManager::IsMusicMuted());
  show(effects_, !AudioManager::AreEffectsMuted());
  show(vfxOff_, VFXManager::CurrentVFXMode() == VFXMode::None);
  show(vfxLow_, VFXManager::CurrentVFXMode() == VFXMode::Low);
  show(vfxHigh_, VFXManager::CurrentVFXMode() == VFXMode::High);
  if (volume_) volume_->SetSilently(static_cast<float>(AudioManager::MusicVolume()));
  if (volumeLabel_) volumeLabel_->text = std::to_string(AudioManager::MusicVolume());
  const std::string host = HostChoice::Name();
  if (place_) place_->text = host.empty() ? "" : Present({.fa = "با میزبان " + host, .en = "at " + host});
  // Without a host there is nowhere to go back from, so this object is visible only while a host
  // has a name.
  if (home_) home_->SetActive(!host.empty());
  if (rate_ && !host.empty()) rate_->SetActive(false);
}

void SettingsPanel::GoHome() { HostChoice::GoHome(); }

void SettingsPanel::SetVolume(float volume) {
  // The cast drops the fraction, so 7.8 is passed on as 7.
  AudioManager::instance->SetMusicVolume(static_cast<int>(volume));
  Show();
}

}  // namespace veloria
