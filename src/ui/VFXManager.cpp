/*
 * Keeps the blur mode as a number in the preferences, which the methods read or write at each
 * call, so no object holds a copy of it.
 */
#include "ui/VFXManager.h"

#include "engine/Describe.h"
#include "engine/platform/Preferences.h"

namespace veloria {

VELORIA_COMPONENT(VFXManager)

namespace {
constexpr const char* key = "current_vfx_mode";
}

void VFXManager::Describe(Type& type) { VELORIA_OPERATIONS(VFXManager, SetVFX, Choose); }

void VFXManager::Awake() {
  if (!Preferences::Has(key)) Preferences::SetInt(key, 0);
}

// Forces a stored number into the range of the enum, so 7 reads as 2 (High).
VFXMode VFXManager::CurrentVFXMode() { return static_cast<VFXMode>(std::clamp(Preferences::GetInt(key, 1), 0, 2)); }

void VFXManager::SetVFX() { Choose(static_cast<VFXMode>((static_cast<int>(CurrentVFXMode()) + 1) % 3)); }

void VFXManager::Choose(VFXMode mode) { Preferences::SetInt(key, static_cast<int>(mode)); }

}  // namespace veloria
