#pragma once

#include "engine/ui/Event.h"
#include "games/maps/OfflineGameModeInfo.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "models/offline/GameResultData.h"

namespace veloria {

// Events that are raised whenever the player has finished a game, when the prizes are paid. A listener may give the
// player a further prize. If the window with the result should show that prize, the listener adds it to the
// `GameResultData`.
struct GameEnds {
  static inline Event<const OnlineGameModeInfo&, models::GameResultData&> onlinePaid;
  static inline Event<const OfflineGameModeInfo&, models::GameResultData&> offlinePaid;
};

}  // namespace veloria
