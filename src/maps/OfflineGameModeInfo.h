#pragma once

#include <memory>

#include "maps/MapInfo.h"

namespace veloria {

// One offline map.
struct OfflineGameModeInfo : MapInfo {
  std::string disEn;  // what the card's information button tells
  std::string disFa;
  bool firstInList = false;

  // How the computer players are tuned.
  int randomDef = 0;
  int randomAi = 0;
  int chanceToDef = 0;

  Color bgColor;
};

using OfflineMapRecord = std::shared_ptr<OfflineGameModeInfo>;

}  // namespace veloria
