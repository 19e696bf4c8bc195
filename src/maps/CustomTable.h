#pragma once

#include "maps/OnlineGameModeInfo.h"

namespace veloria {

// What the owner of a table of his own has chosen, within what the map offers.
struct CustomTable {
  int fee = 0;
  int rounds = 0;  // or points, or pieces
  int playersCount = 4;
  LudoGameType ludoGameType = LudoGameType::None;
  bool haveYasa = false;
  bool haveScoreDifference = false;
  bool haveSarasNaras = false;
};

// What the map offers for such a table. Settings that it doesn't offer count as its first ones.
CustomOnlineGameModeInfo PresetOf(const OnlineGameModeInfo& map, const CustomTable& table);

// A reward that grows with the fee and the rounds, up to `max` for the highest fee and the preset's `maxRound`.
int CalculateReward(int min, int max, int maxFee, int maxRound, int currentFee, int currentRound);

// Turns a custom map into what is played, paid and won at this table.
void SetCurrentRoomInfo(OnlineGameModeInfo& map, const CustomTable& table);

}  // namespace veloria
