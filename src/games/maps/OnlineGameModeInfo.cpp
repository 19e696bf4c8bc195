#include "games/maps/OnlineGameModeInfo.h"

#include <algorithm>

namespace veloria {

int OnlineGameModeInfo::LeastFee() const {
  if (!isCustom || customOnlineGameModeInfos.empty()) return pay;
  return std::ranges::min(customOnlineGameModeInfos, {}, &CustomOnlineGameModeInfo::minFee).minFee;
}

int OnlineGameModeInfo::FeeOf(int named) const {
  // Guests enter a talk room for free, because the player who opened the room has paid for it.
  return mapType == models::MapType::ZoruZada ? 0 : OwnFeeOf(named);
}

int OnlineGameModeInfo::OwnFeeOf(int named) const {
  if (!isCustom) return pay;
  int highest = 0;
  for (const CustomOnlineGameModeInfo& preset : customOnlineGameModeInfos) highest = std::max(highest, preset.maxFee);
  return std::clamp(named, 0, highest);
}

}  // namespace veloria
