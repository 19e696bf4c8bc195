/*
 * Picks the label by game: Ludo is tested first, then FourBarg and Shelem, and the remaining games
 * share a general label.
 */
#include "rooms/WinCondition.h"

#include "base/Words.h"

namespace veloria {

Words WinConditionOf(const OnlineGameModeInfo& map) {
  if (map.IsLudo()) return {.fa = "مهره برنده", .en = "Pieces To Win"};
  if (map.mapType == MapType::FourBarg) return {.fa = "راند بازی", .en = "Rounds"};
  if (map.mapType == MapType::Shelem) return {.fa = "امتیاز برنده", .en = "Points To Win"};
  return {.fa = "دست برنده", .en = "Win Condition"};
}

}  // namespace veloria
