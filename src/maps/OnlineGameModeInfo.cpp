#include "maps/OnlineGameModeInfo.h"

#include <algorithm>

namespace veloria {

int OnlineGameModeInfo::LeastFee() const {
  if (!isCustom || customOnlineGameModeInfos.empty()) return pay;
  return std::ranges::min(customOnlineGameModeInfos, {}, &CustomOnlineGameModeInfo::minFee).minFee;
}

}  // namespace veloria
