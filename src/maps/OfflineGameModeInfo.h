#pragma once

#include <memory>

#include "base/Words.h"
#include "maps/MapInfo.h"

namespace veloria {

// An offline map.
struct OfflineGameModeInfo : MapInfo {
  Words description;  // shown by the information button on the map's card
  bool firstInList = false;

  // The settings below influence how the computer players play.
  int randomDef = 0;
  int randomAi = 0;
  int chanceToDef = 0;

  Color bgColor;
};

using OfflineMapRecord = std::shared_ptr<OfflineGameModeInfo>;

}  // namespace veloria
