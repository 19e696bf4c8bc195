#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Picture.h"
#include "models/room/Types.h"

namespace veloria {

using models::LudoGameType;
using models::MapType;

// One offline map: a city with its game, its price and what it pays. The configuration fills it in.
struct OfflineGameModeInfo {
  std::string id;
  int index = 0;  // in UIManager::offlineGameModeInfo
  std::string nameEn;
  std::string nameFa;  // as people type it
  std::string disEn;   // what the card's information button tells
  std::string disFa;
  MapType mapType = MapType::None;
  int playersCount = 0;
  int winCondition = 0;  // rounds, points or pieces

  int pay = 0;  // in coins
  int reward = 0;
  int expReward = 0;
  int cupReward = 0;
  float xpRewardMultiplier = 0;
  int adCount = 0;

  int lvlNeed = 0;
  int active = 0;         // 1: open
  bool isEnable = false;  // has a card
  bool vip = false;       // for VIP+ holders
  bool vipm = false;      // for VIP holders
  bool unLock = false;
  bool firstInList = false;

  // How the computer players and the deal are tuned.
  int randomDef = 0;
  int randomAi = 0;
  int chanceToDef = 0;
  float minCap = 0;
  float maxCap = 0;
  std::vector<int> includeChances;

  int ludoAbnormalDicePercent = 0;
  LudoGameType ludoGameType = LudoGameType::None;
  bool haveYasaInShelem = false;
  bool haveScoreDifferenceInShelem = false;

  Picture image;         // on the card
  Picture background;    // behind the table; may be empty
  std::string particle;  // a template; may be empty
  Color bgColor;
};

using OfflineMapRecord = std::shared_ptr<OfflineGameModeInfo>;

}  // namespace veloria
