/*
 * Reads the player's tier from Preferences and calculates the extra that it adds to coins, XP and
 * cups.
 */
#include "shop/VipManager.h"

#include "engine/platform/Preferences.h"

namespace veloria {

VELORIA_COMPONENT(VipManager)

void VipManager::Describe(Type& type) {
  type.Field("plusCoinPercent", &VipManager::plusCoinPercent);
  type.Field("plusXpPercent", &VipManager::plusXpPercent);
  type.Field("plusCupPercent", &VipManager::plusCupPercent);
  type.Field("normalCoinPercent", &VipManager::normalCoinPercent);
  type.Field("normalXpPercent", &VipManager::normalXpPercent);
  type.Field("normalCupPercent", &VipManager::normalCupPercent);
}

bool VipManager::VIP() { return Preferences::GetInt("VIP") == 1; }
bool VipManager::VIPm() { return Preferences::GetInt("VIPm") == 1; }

int VipManager::Bonus(int value, int plusPercent, int normalPercent) {
  // VIP+ is checked first, so it wins if both flags are set. The 64-bit percentage keeps the
  // product from overflowing; the division drops fractions, so 15% of 250 gives 37.
  const std::int64_t percent = VIP() ? plusPercent : VIPm() ? normalPercent : 0;
  return static_cast<int>(value * percent / 100);
}

}  // namespace veloria
