#pragma once

#include "games/maps/OfflineGameModeInfo.h"
#include "games/table/TableView.h"
#include "models/offline/OfflineRoom.h"

namespace veloria {

// The functions by which offline games are started, continued and stopped. Each game has a component of this type on
// the object of its table. Most of its code is in the derived class GameTable.
class OfflineTable : public Component {
 public:
  // The number of players at the table, including the local player.
  virtual int SeatCount(const OfflineGameModeInfo& map) const { return map.playersCount; }
  // Begins a new game. The player has already paid the entry fee, and all players are seated.
  virtual void StartGame() = 0;
  virtual void ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) = 0;
  // Stops the game, whatever its state, and clears the table.
  virtual void ResetGame() = 0;

  TableView& View() const { return GetObject().Get<TableView>(); }
};

}  // namespace veloria
