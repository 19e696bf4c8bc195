/*
 * Works out the tickets or coins that a map asks for, from its fixed price or, on custom maps,
 * from its presets.
 */
#include "maps/OnlineGameModeInfo.h"

#include <algorithm>

namespace veloria {

int OnlineGameModeInfo::LeastFee() const {
  if (!isCustom || customOnlineGameModeInfos.empty()) return pay;
  // ranges::min needs at least one element, hence the check for an empty list above.
  return std::ranges::min(customOnlineGameModeInfos, {}, &CustomOnlineGameModeInfo::minFee).minFee;
}

int OnlineGameModeInfo::FeeOf(int named) const {
  if (mapType == models::MapType::ZoruZada) return 0;  // its maker pays for all
  if (!isCustom) return pay;
  int highest = 0;
  for (const CustomOnlineGameModeInfo& preset : customOnlineGameModeInfos) highest = std::max(highest, preset.maxFee);
  // With a highest fee of 300, a named 500 becomes 300 and a negative fee 0. Without presets the
  // result is 0.
  return std::clamp(named, 0, highest);
}

}  // namespace veloria
