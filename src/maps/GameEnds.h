#pragma once

#include "engine/ui/Event.h"
#include "maps/OfflineGameModeInfo.h"
#include "maps/OnlineGameModeInfo.h"
#include "models/offline/GameResultData.h"

namespace veloria {

// Tells of each game of the player's own in the moment in which it is paid. What a listener gives him now is his
// together with the prizes; what he should read of it on the result's panel, the listener writes into the result.
struct GameEnds {
  static inline Event<const OnlineGameModeInfo&, models::GameResultData&> onlinePaid;
  static inline Event<const OfflineGameModeInfo&, models::GameResultData&> offlinePaid;
};

}  // namespace veloria
