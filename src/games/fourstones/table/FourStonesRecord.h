#pragma once

#include "games/fourstones/rules/Game.h"
#include "models/offline/OfflineRoom.h"

namespace veloria {

// Converts a game of Four Stones to the record that is saved on the device: the points, and the cards in the hands, in
// the stock and on the table. Of the won cards, only those that bring points are saved.
models::OfflineRoomRoundData ToRecord(const rules::fourstones::Game& game);
// Restores a game of Four Stones from a saved record. If the record has no cards, as between two rounds, or is damaged,
// the next round is dealt anew, and the teams keep their points.
rules::fourstones::Game FromRecord(const models::OfflineRoomRoundData& round,
                                   const rules::fourstones::Settings& settings);

}  // namespace veloria
