/*
 * Chooses the card at which a category opens for the first time and stores its index in
 * lastActiveIndexes.
 */
#include "lobby/SnapScrollManager.h"

#include "app/GameManager.h"
#include "lobby/OfflineGameModeInfo.h"
#include "shop/VipManager.h"

namespace veloria {

VELORIA_COMPONENT(SnapScrollManager)

namespace {

bool CanEnter(const OfflineGameModeInfo& map) {
  return GameManager::instance->Level() >= map.lvlNeed && map.active != 0 &&
         (!map.vip || VipManager::VIP() || (map.vipm && VipManager::VIPm())) &&
         GameManager::instance->Coin() >= map.pay;
}

}  // namespace

void SnapScrollManager::OpenAtBestMap(int categoryIndex, const std::vector<const OfflineGameModeInfo*>& maps) {
  const auto slot = static_cast<std::size_t>(categoryIndex);
  // Marks the visit even if no map suits; the stored index then stays as it is. A negative index
  // becomes huge in the cast and is rejected too.
  if (slot >= wasVisited_.size() || std::exchange(wasVisited_[slot], true)) return;
  const auto best = std::find_if(maps.rbegin(), maps.rend(), [](const auto* map) { return CanEnter(*map); });
  // Converts the reverse position to an index: for the fourth of five maps, rend - best is 4,
  // which gives 3.
  if (best != maps.rend()) lastActiveIndexes[slot] = static_cast<int>(maps.rend() - best) - 1;
}

}  // namespace veloria
