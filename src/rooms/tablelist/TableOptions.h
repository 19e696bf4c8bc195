#pragma once

#include "games/maps/CustomTable.h"

namespace veloria {

// The settings that a player chooses for their own table, in this order: kind of game, number of players, number of
// rounds. Only certain combinations are possible, so each choice limits the next one.
class TableOptions {
 public:
  explicit TableOptions(OnlineGameModeInfo map);

  const OnlineGameModeInfo& Map() const { return map_; }
  const CustomTable& Chosen() const { return chosen_; }
  // The entry fees and rewards that are possible for a table with the settings that the player has chosen.
  CustomOnlineGameModeInfo Preset() const { return PresetOf(map_, chosen_); }

  std::vector<LudoGameType> LudoTypes() const;
  std::vector<int> PlayerCounts() const;
  std::vector<int> WinConditions() const;
  bool HasShelemRules() const { return map_.mapType == MapType::Shelem; }
  bool HasSarasNaras() const { return map_.mapType == MapType::Hokm && map_.haveSarasNaras; }

  void ChooseLudoType(LudoGameType type);
  void ChoosePlayersCount(int count);
  void ChooseWinCondition(int rounds) { chosen_.rounds = rounds; }
  // Chooses additional rules for the game Shelem: 0 for none, 1 for the rule "score difference", and 2 for this rule
  // together with the rule "Yasa".
  void ChooseShelemRules(int rules);
  void ChooseSarasNaras(bool isOn) { chosen_.haveSarasNaras = isOn; }

 private:
  OnlineGameModeInfo map_;
  CustomTable chosen_;
};

}  // namespace veloria
