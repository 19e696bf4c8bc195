#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "models/room/RoomRules.h"

namespace veloria {

using models::LudoGameType;
using models::MapType;

// Whether the game is Zeviz Izevad or Uno. In both, the player who first gets rid of all cards wins.
inline bool IsShedding(MapType game) { return game == MapType::SevenDevils || game == MapType::UNO; }

// The messages for a player who can't enter a map: their level is too low, or they lack a VIP membership.
inline const Words lowLevel{.fa = "سطح شما برای ورود به این نقشه کافی نیست", .en = "Your level is too low"};
inline const Words needsVip{.fa = "برای ورود به این میز نیاز به اشتراک VIP دارید",
                            .en = "You don't have a VIP membership"};
inline const Words needsVipPlus{.fa = "برای ورود به این میز نیاز به اشتراک VIP+ دارید",
                                .en = "You don't have a VIP+ membership"};

// The settings that offline and online maps have in common, such as the game, the price and the prizes. They are read
// from the configuration.
struct MapInfo : models::RoomRules {
  std::string id;
  int index = 0;  // the index of this game map in its list in `MapCatalogue`
  Words name;     // players type a map's Persian name into invitations, so it must be spelled as they usually type it
  MapType mapType = MapType::None;
  int playersCount = 0;
  int winCondition = 0;  // the number of rounds, points or pieces with which a player wins

  int pay = 0;
  int reward = 0;  // the winner's prize: coins on offline maps, tickets on online maps
  int expReward = 0;
  int cupReward = 0;
  float xpRewardMultiplier = 0;
  int adCount = 0;

  int lvlNeed = 0;
  int active = 0;         // whether players can enter this game map; 1 means yes
  bool isEnable = false;  // whether the lobby shows a card for this game map
  bool vip = false;       // whether only players with a VIP+ membership may enter this game map
  bool vipm = false;      // whether players with a plain VIP membership may enter this game map, too

  // The settings below change the chances with which cards are dealt and dice are thrown.
  std::vector<int> includeChances;
  int ludoAbnormalDicePercent = 0;

  Picture image;         // the picture on the card that stands for this game map in the lobby
  Picture background;    // the picture behind the game's table; may be empty
  std::string particle;  // the name of the template for a visual effect on the map's card; empty for no effect

  // Returns the message for a player without the VIP membership that this map requires.
  const Words& VipRefusal() const { return vipm ? needsVip : needsVipPlus; }
};

}  // namespace veloria
