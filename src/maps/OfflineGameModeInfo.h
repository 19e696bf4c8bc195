#pragma once

#include <memory>

#include "base/Words.h"
#include "maps/MapInfo.h"

namespace veloria {

// The settings of an offline map, on which the player plays against the computer.
struct OfflineGameModeInfo : MapInfo {
  Words description;  // a text about the map, shown by the information button on its card
  bool firstInList = false;

  // The settings below decide how well the computer players play.
  int randomDef = 0;
  int randomAi = 0;
  int chanceToDef = 0;

  Color bgColor;
};

using OfflineMapRecord = std::shared_ptr<OfflineGameModeInfo>;

}  // namespace veloria
