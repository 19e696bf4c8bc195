#include "maps/Goal.h"

namespace veloria {

Words GoalOf(MapType game) {
  if (game == MapType::Mench) return {.fa = "مهره تا برد", .en = "Pieces to win"};
  if (game == MapType::FourBarg || IsShedding(game)) return {.fa = "دور", .en = "Rounds"};
  return {.fa = "امتیاز تا برد", .en = "Points to win"};
}

}  // namespace veloria
