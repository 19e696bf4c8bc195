#pragma once

#include <memory>

#include "base/Words.h"
#include "games/maps/MapInfo.h"

namespace veloria {

// A game map for offline games against the computer, with its settings.
struct OfflineGameModeInfo : MapInfo {
  Words description;  // a text about this game map, shown when the player taps the information button on its card
  bool firstInList = false;

  // How much the deal at Hokm helps or hinders the player, see `Favour` in games/hokm/rules/OfflineDeal.h.
  int randomDef = 0;
  int randomAi = 0;
  int chanceToDef = 0;

  Color bgColor;
};

using OfflineMapRecord = std::shared_ptr<OfflineGameModeInfo>;

}  // namespace veloria
