#pragma once

#include "games/table/TableView.h"
#include "maps/OfflineGameModeInfo.h"
#include "models/offline/OfflineRoom.h"

namespace veloria {

// An offline game, as the ways into and out of it know it. It lies beside the game's view on the topmost element of the
// table. GameTable has what all games share.
class OfflineTable : public Component {
 public:
  // How many players sit down, the local player included.
  virtual int SeatCount(const OfflineGameModeInfo& map) const { return map.playersCount; }
  // Begins a new game on the present map. The fee is paid by now, and the players are seated.
  virtual void StartGame() = 0;
  // Goes on with a saved game.
  virtual void ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) = 0;
  // Stops the game, wherever it stands, and leaves nothing of it behind.
  virtual void ResetGame() = 0;

  TableView& View() const { return GetObject().Get<TableView>(); }
};

}  // namespace veloria
