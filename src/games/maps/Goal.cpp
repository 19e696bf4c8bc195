/*
 * Picks the Persian and English wording of a goal by how the game is won: by pieces at Ludo, by
 * rounds where `CountsRounds` says so, and otherwise by points.
 */
#include "games/maps/Goal.h"

namespace veloria {

namespace {

bool CountsRounds(MapType game) { return game == MapType::FourBarg || IsShedding(game); }

}  // namespace

Words GoalOf(MapType game) {
  if (game == MapType::Mench) return {.fa = "مهره تا برد", .en = "Pieces to win"};
  return CountsRounds(game) ? Words{.fa = "دور", .en = "Rounds"} : Words{.fa = "امتیاز تا برد", .en = "Points to win"};
}

Words UnitOf(MapType game) {
  if (game == MapType::Mench) return {.fa = "مهره", .en = "pieces"};
  return CountsRounds(game) ? Words{.fa = "دور", .en = "rounds"} : Words{.fa = "امتیاز", .en = "points"};
}

}  // namespace veloria
