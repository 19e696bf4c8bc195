#pragma once

#include <string>
#include <vector>

#include "games/sevendevils/rules/Game.h"
#include "games/uno/rules/Game.h"
#include "models/offline/OfflineRoom.h"

namespace veloria {

// Converts a game of Zeviz Izevad or Uno to the record that is saved on the device: the hands, the pile, the cards
// played, whose turn it is and what that player has still to choose. `playerIds` are the ids of the players, by seat.
models::OfflineRoomRoundData ToRecord(const rules::sevendevils::Game& game, const std::vector<std::string>& playerIds);
models::OfflineRoomRoundData ToRecord(const rules::uno::Game& game, const std::vector<std::string>& playerIds);

// Restores a saved record into a game that has the right settings. Returns false if the record can't belong to this
// game; then the game starts from the beginning.
bool FromRecord(const models::OfflineRoomRoundData& round, rules::sevendevils::Game& game);
bool FromRecord(const models::OfflineRoomRoundData& round, rules::uno::Game& game);

}  // namespace veloria
