#include "rooms/WinCondition.h"

namespace veloria {

Words WinConditionOf(const OnlineGameModeInfo& map) {
  if (map.IsLudo()) return {"مهره برنده", "Pieces To Win"};
  if (map.mapType == MapType::FourBarg) return {"راند بازی", "Rounds"};
  if (map.mapType == MapType::Shelem) return {"امتیاز برنده", "Points To Win"};
  return {"دست برنده", "Win Condition"};
}

}  // namespace veloria
