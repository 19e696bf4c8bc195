#pragma once

#include "engine/ui/Event.h"
#include "maps/OfflineGameModeInfo.h"
#include "maps/OnlineGameModeInfo.h"
#include "models/offline/GameResultData.h"

namespace veloria {

// Tells about each game of the player at the moment in which its prizes are paid. A listener may give the player
// something more, which is stored together with the prizes. If the result panel is to show it, the listener writes it
// into the result.
struct GameEnds {
  static inline Event<const OnlineGameModeInfo&, models::GameResultData&> onlinePaid;
  static inline Event<const OfflineGameModeInfo&, models::GameResultData&> offlinePaid;
};

}  // namespace veloria
