#pragma once

#include <string>
#include <vector>

#include "models/offline/OfflineRoom.h"
#include "rules/sevendevils/Game.h"
#include "rules/uno/Game.h"

namespace veloria {

// Turns a game of Zeviz Izevad or Uno into the record that the device keeps: the hands, the pile, what was played,
// whose turn it is and what that player has still to choose. `playerIds` are those of the seats.
models::OfflineRoomRoundData ToRecord(const rules::sevendevils::Game& game, const std::vector<std::string>& playerIds);
models::OfflineRoomRoundData ToRecord(const rules::uno::Game& game, const std::vector<std::string>& playerIds);

// Reads a saved record into a game that has the right settings. False if the record can't belong to this game; then the
// game begins anew.
bool FromRecord(const models::OfflineRoomRoundData& round, rules::sevendevils::Game& game);
bool FromRecord(const models::OfflineRoomRoundData& round, rules::uno::Game& game);

}  // namespace veloria
