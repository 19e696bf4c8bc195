#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "models/room/RoomRules.h"

namespace veloria {

using models::LudoGameType;
using models::MapType;

// Zeviz Izevad, and Uno, which is played like it.
inline bool IsShedding(MapType game) { return game == MapType::SevenDevils || game == MapType::UNO; }

// For players who can't enter a map yet.
inline const Words lowLevel{.fa = "سطح شما برای ورود به این نقشه کافی نیست", .en = "Your level is too low"};
inline const Words needsVip{.fa = "برای ورود به این میز نیاز به اشتراک VIP دارید",
                            .en = "You don't have a VIP membership"};
inline const Words needsVipPlus{.fa = "برای ورود به این میز نیاز به اشتراک VIP+ دارید",
                                .en = "You don't have a VIP+ membership"};

// What every map has, offline or online: a place with its game, its price and what it pays. The configuration fills it
// in.
struct MapInfo : models::RoomRules {
  std::string id;
  int index = 0;  // in its list of MapCatalogue
  Words name;     // the Persian one as people type it
  MapType mapType = MapType::None;
  int playersCount = 0;
  int winCondition = 0;  // rounds, points or pieces

  int pay = 0;
  int reward = 0;  // coins offline, tickets online
  int expReward = 0;
  int cupReward = 0;
  float xpRewardMultiplier = 0;
  int adCount = 0;

  int lvlNeed = 0;
  int active = 0;         // 1: open
  bool isEnable = false;  // has a card
  bool vip = false;       // for VIP+ holders
  bool vipm = false;      // for VIP holders too

  // How the deal and the dice are tuned.
  std::vector<int> includeChances;
  int ludoAbnormalDicePercent = 0;

  Picture image;         // on the card
  Picture background;    // behind the table; may be empty
  std::string particle;  // a template; may be empty

  // What a player without the VIP that it asks for is told.
  const Words& VipRefusal() const { return vipm ? needsVip : needsVipPlus; }
};

}  // namespace veloria
