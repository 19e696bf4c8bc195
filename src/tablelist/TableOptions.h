#pragma once

#include "maps/CustomTable.h"

namespace veloria {

// What the owner of a table of his own can choose from. The map offers combinations, so a choice changes what is left
// for those after it: kind of game, number of players, rounds.
class TableOptions {
 public:
  explicit TableOptions(OnlineGameModeInfo map);

  const OnlineGameModeInfo& Map() const { return map_; }
  const CustomTable& Chosen() const { return chosen_; }
  // The bounds and rewards of what is chosen.
  CustomOnlineGameModeInfo Preset() const { return PresetOf(map_, chosen_); }

  std::vector<LudoGameType> LudoTypes() const;
  std::vector<int> PlayerCounts() const;
  std::vector<int> WinConditions() const;
  bool HasShelemRules() const { return map_.mapType == MapType::Shelem; }
  bool HasSarasNaras() const { return map_.mapType == MapType::Hokm && map_.haveSarasNaras; }

  void ChooseLudoType(LudoGameType type);
  void ChoosePlayersCount(int count);
  void ChooseWinCondition(int rounds) { chosen_.rounds = rounds; }
  // 0 for none, 1 for the score difference, 2 for Yasa with it.
  void ChooseShelemRules(int rules);
  void ChooseSarasNaras(bool isOn) { chosen_.haveSarasNaras = isOn; }

 private:
  OnlineGameModeInfo map_;
  CustomTable chosen_;
};

}  // namespace veloria
