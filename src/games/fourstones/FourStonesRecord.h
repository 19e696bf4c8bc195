#pragma once

#include "models/offline/OfflineRoom.h"
#include "rules/fourstones/Game.h"

namespace veloria {

// How a game of Four Stones is kept on the device: as it lies on the table. Of what was won, only cards that count are
// kept.
models::OfflineRoomRoundData ToRecord(const rules::fourstones::Game& game);
// The same, read back. A record that doesn't hold a whole round gives one that is yet to be dealt, with its points.
rules::fourstones::Game FromRecord(const models::OfflineRoomRoundData& round,
                                   const rules::fourstones::Settings& settings);

}  // namespace veloria
