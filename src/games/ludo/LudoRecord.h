#pragma once

#include "models/offline/OfflineRoom.h"
#include "rules/ludo/Game.h"

namespace veloria {

// How a game of Ludo is kept on the device: where each piece stands, whose turn it is, and the roll that he has still
// to move. `firstSeat` is the one that began.
models::OfflineRoomRoundData ToRecord(const rules::ludo::Game& game, int firstSeat);

// The same, read back. Pieces in impossible places are in their yards.
rules::ludo::Game FromRecord(const models::OfflineRoomRoundData& round, const rules::ludo::Settings& settings);

rules::ludo::Settings SettingsOf(int seats, int winCondition, models::LudoGameType type);

}  // namespace veloria
