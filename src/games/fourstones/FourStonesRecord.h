#pragma once

#include "models/offline/OfflineRoom.h"
#include "rules/fourstones/Game.h"

namespace veloria {

// Turns a game of Four Stones into the record that the device keeps: the table as it lies. Of the won cards, only those
// that count are kept.
models::OfflineRoomRoundData ToRecord(const rules::fourstones::Game& game);
// Makes a game of such a record. A record that doesn't hold a whole round gives a round that is yet to be dealt, with
// the record's points.
rules::fourstones::Game FromRecord(const models::OfflineRoomRoundData& round,
                                   const rules::fourstones::Settings& settings);

}  // namespace veloria
