#pragma once

#include "games/maps/OnlineGameModeInfo.h"

namespace veloria {

// The rules and the fee that a player has chosen for a table of their own.
struct CustomTable {
  int fee = 0;
  int rounds = 0;  // the number of rounds, points or pieces that wins
  int playersCount = 4;
  LudoGameType ludoGameType = LudoGameType::None;
  bool haveYasa = false;
  bool haveScoreDifference = false;
  bool haveSarasNaras = false;
};

// Some maps offer several ready sets of settings for tables that players make. Finds the set that matches the player's
// choices, or the first one if none matches.
CustomOnlineGameModeInfo PresetOf(const OnlineGameModeInfo& map, const CustomTable& table);

// Calculates what the winner of a table gets: between `min` and `max`, growing with the table's fee and its number of
// rounds.
int CalculateReward(int min, int max, int maxFee, int maxRound, int currentFee, int currentRound);

// Replaces the rules, fee and prizes in `map` by those of a table that a player has made.
void SetCurrentRoomInfo(OnlineGameModeInfo& map, const CustomTable& table);

}  // namespace veloria
