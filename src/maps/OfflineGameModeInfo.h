#pragma once

#include <memory>

#include "base/Words.h"
#include "maps/MapInfo.h"

namespace veloria {

// One offline map.
struct OfflineGameModeInfo : MapInfo {
  Words description;  // what the card's information button tells
  bool firstInList = false;

  // How the computer players are tuned.
  int randomDef = 0;
  int randomAi = 0;
  int chanceToDef = 0;

  Color bgColor;
};

using OfflineMapRecord = std::shared_ptr<OfflineGameModeInfo>;

}  // namespace veloria
