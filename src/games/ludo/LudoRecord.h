#pragma once

#include "models/offline/OfflineRoom.h"
#include "rules/ludo/Game.h"

namespace veloria {

// Turns a game of Ludo into the record that the device keeps: where each piece stands, whose turn it is, and the roll
// that this player has still to move. `firstSeat` is the seat that began the game.
models::OfflineRoomRoundData ToRecord(const rules::ludo::Game& game, int firstSeat);

// Makes a game of Ludo out of a saved record. Pieces in impossible places go back to their yards.
rules::ludo::Game FromRecord(const models::OfflineRoomRoundData& round, const rules::ludo::Settings& settings);

rules::ludo::Settings SettingsOf(int seats, int winCondition, models::LudoGameType type);

}  // namespace veloria
