/*
 * Chooses the Persian and English words for a win condition: pieces for Mench, rounds for FourBarg
 * and the shedding games, points for the rest.
 */
#include "maps/Goal.h"

namespace veloria {

namespace {

bool CountsRounds(MapType game) { return game == MapType::FourBarg || IsShedding(game); }

}  // namespace

Words GoalOf(MapType game) {
  if (game == MapType::Mench) return {.fa = "مهره تا برد", .en = "Pieces to win"};
  // In games that count rounds, the same words serve above and behind the number.
  return CountsRounds(game) ? UnitOf(game) : Words{.fa = "امتیاز تا برد", .en = "Points to win"};
}

Words UnitOf(MapType game) {
  if (game == MapType::Mench) return {.fa = "مهره", .en = "Pieces"};
  return CountsRounds(game) ? Words{.fa = "دور", .en = "Rounds"} : Words{.fa = "امتیاز", .en = "Points"};
}

}  // namespace veloria
