#pragma once

#include "models/offline/OfflineRoom.h"
#include "rules/fourstones/Game.h"

namespace veloria {

// Turns a game of Four Stones into the record that the device keeps: the table as it lies. Of the won cards, only those
// that count are kept.
models::OfflineRoomRoundData ToRecord(const rules::fourstones::Game& game);
// Makes a game of Four Stones out of a saved record. If the record doesn't hold a whole round, the next round is dealt
// anew, with the record's points.
rules::fourstones::Game FromRecord(const models::OfflineRoomRoundData& round,
                                   const rules::fourstones::Settings& settings);

}  // namespace veloria
