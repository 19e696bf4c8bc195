#pragma once

#include "games/table/TableView.h"
#include "maps/OfflineGameModeInfo.h"
#include "models/offline/OfflineRoom.h"

namespace veloria {

// A game against computer players, as its start, the resume and the way out know it. It lies beside the game's view on
// the topmost element of the table. GameTable has what all games share.
class OfflineTable : public Component {
 public:
  // How many sit down, the player included.
  virtual int SeatCount(const OfflineGameModeInfo& map) const { return map.playersCount; }
  // The fee is paid and the players are seated: begins the game of the present map.
  virtual void StartGame() = 0;
  // Goes on with a saved game.
  virtual void ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) = 0;
  // Stops the game, wherever it stands, and leaves nothing of it behind.
  virtual void ResetGame() = 0;

  TableView& View() const { return GetObject().Get<TableView>(); }
};

}  // namespace veloria
