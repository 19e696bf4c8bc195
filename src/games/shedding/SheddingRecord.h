#pragma once

#include <string>
#include <vector>

#include "models/offline/OfflineRoom.h"
#include "rules/sevendevils/Game.h"
#include "rules/uno/Game.h"

namespace veloria {

// How a game of Zeviz Izevad or Uno is kept on the device: the hands, the pile, what was played, whose turn it is and
// what he has still to choose. `playerIds` are those of the seats.
models::OfflineRoomRoundData ToRecord(const rules::sevendevils::Game& game, const std::vector<std::string>& playerIds);
models::OfflineRoomRoundData ToRecord(const rules::uno::Game& game, const std::vector<std::string>& playerIds);

// The same, read back into a game with the right settings. False when it can't be one of these: the game then begins
// anew.
bool FromRecord(const models::OfflineRoomRoundData& round, rules::sevendevils::Game& game);
bool FromRecord(const models::OfflineRoomRoundData& round, rules::uno::Game& game);

}  // namespace veloria
