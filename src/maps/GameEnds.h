#pragma once

#include "engine/ui/Event.h"
#include "maps/OfflineGameModeInfo.h"
#include "maps/OnlineGameModeInfo.h"
#include "models/offline/GameResultData.h"

namespace veloria {

// An event for the end of each game of the player, raised at the moment in which the prizes are paid. A listener may
// give the player something more, which is stored together with the prizes. If the result panel is to show it, the
// listener writes it into the game's result.
struct GameEnds {
  static inline Event<const OnlineGameModeInfo&, models::GameResultData&> onlinePaid;
  static inline Event<const OfflineGameModeInfo&, models::GameResultData&> offlinePaid;
};

}  // namespace veloria
