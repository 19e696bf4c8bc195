/*
 * Reads the membership flags from the preferences and derives percentage bonuses.
 */
#include "economy/VipManager.h"

#include <cstdint>

#include "engine/platform/Preferences.h"

namespace veloria {

bool VipManager::VIP() { return Preferences::GetInt("VIP") == 1; }
bool VipManager::VIPm() { return Preferences::GetInt("VIPm") == 1; }

int VipManager::Share(int value, int Bonus::*percent) {
  const std::int64_t share = VIP() ? plus.*percent : VIPm() ? normal.*percent : 0;
  // Multiplies in 64 bits, then drops the fraction: 15 percent of 50 gives 7.
  return static_cast<int>(value * share / 100);
}

}  // namespace veloria
