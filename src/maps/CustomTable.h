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

// Finds the map's preset with the settings that the player has chosen for their table. If the map doesn't offer them,
// its first preset is used.
CustomOnlineGameModeInfo PresetOf(const OnlineGameModeInfo& map, const CustomTable& table);

// Calculates a table's reward, which grows with the fee and the number of rounds. It reaches `max` at the highest fee
// and at `maxRound`.
int CalculateReward(int min, int max, int maxFee, int maxRound, int currentFee, int currentRound);

// Changes a map's data so that they have the rules, fee and prizes of a table that a player has made.
void SetCurrentRoomInfo(OnlineGameModeInfo& map, const CustomTable& table);

}  // namespace veloria
