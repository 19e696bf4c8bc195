#include "ui/VFXManager.h"

#include "engine/Describe.h"
#include "engine/draw/Particles.h"
#include "engine/platform/Preferences.h"

namespace veloria {

VELORIA_COMPONENT(VFXManager)

namespace {
constexpr const char* key = "current_vfx_mode";
}

void VFXManager::Describe(Type& type) {
  VELORIA_FIELDS(VFXManager, sparks, lowRate, highRate);
  VELORIA_OPERATIONS(VFXManager, SetVFX, Choose);
}

void VFXManager::Awake() {
  if (!Preferences::Has(key)) Preferences::SetInt(key, 0);
  SetCurrentVFX();
}

VFXMode VFXManager::CurrentVFXMode() { return static_cast<VFXMode>(std::clamp(Preferences::GetInt(key, 1), 0, 2)); }

void VFXManager::SetVFX() { Choose(static_cast<VFXMode>((static_cast<int>(CurrentVFXMode()) + 1) % 3)); }

void VFXManager::Choose(VFXMode mode) {
  Preferences::SetInt(key, static_cast<int>(mode));
  SetCurrentVFX();
}

void VFXManager::SetCurrentVFX() {
  constexpr VFXMode none = VFXMode::None;
  const VFXMode mode = CurrentVFXMode();
  sparks->rate = mode == none ? 0 : mode == VFXMode::Low ? lowRate : highRate;
  if (mode == none) sparks->Clear();
}

}  // namespace veloria
