#pragma once

#include "maps/CustomTable.h"

namespace veloria {

// The settings from which a player can choose for their own table. The map offers combinations. So each choice limits
// the following ones, in this order: kind of game, number of players, rounds.
class TableOptions {
 public:
  explicit TableOptions(OnlineGameModeInfo map);

  const OnlineGameModeInfo& Map() const { return map_; }
  const CustomTable& Chosen() const { return chosen_; }
  // The map's preset for the chosen settings, with its limits and rewards.
  CustomOnlineGameModeInfo Preset() const { return PresetOf(map_, chosen_); }

  std::vector<LudoGameType> LudoTypes() const;
  std::vector<int> PlayerCounts() const;
  std::vector<int> WinConditions() const;
  bool HasShelemRules() const { return map_.mapType == MapType::Shelem; }
  bool HasSarasNaras() const { return map_.mapType == MapType::Hokm && map_.haveSarasNaras; }

  void ChooseLudoType(LudoGameType type);
  void ChoosePlayersCount(int count);
  void ChooseWinCondition(int rounds) { chosen_.rounds = rounds; }
  // Chooses additional rules for Shelem: 0 for none, 1 for the score difference, and 2 for the score difference
  // together with Yasa.
  void ChooseShelemRules(int rules);
  void ChooseSarasNaras(bool isOn) { chosen_.haveSarasNaras = isOn; }

 private:
  OnlineGameModeInfo map_;
  CustomTable chosen_;
};

}  // namespace veloria
