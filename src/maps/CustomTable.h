#pragma once

#include "maps/OnlineGameModeInfo.h"

namespace veloria {

// The settings that a player has chosen for a table of their own, out of those that the map offers.
struct CustomTable {
  int fee = 0;
  int rounds = 0;  // the number of rounds, points or pieces that wins
  int playersCount = 4;
  LudoGameType ludoGameType = LudoGameType::None;
  bool haveYasa = false;
  bool haveScoreDifference = false;
  bool haveSarasNaras = false;
};

// Finds the map's preset for such a table. If the map doesn't offer the chosen settings, its first preset is used.
CustomOnlineGameModeInfo PresetOf(const OnlineGameModeInfo& map, const CustomTable& table);

// Calculates a reward that grows with the fee and the number of rounds. It reaches `max` at the highest fee and at
// `maxRound`.
int CalculateReward(int min, int max, int maxFee, int maxRound, int currentFee, int currentRound);

// Changes a custom map so that it has the rules, fee and prizes of this table.
void SetCurrentRoomInfo(OnlineGameModeInfo& map, const CustomTable& table);

}  // namespace veloria
