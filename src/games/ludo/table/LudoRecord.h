#pragma once

#include "games/ludo/rules/Game.h"
#include "models/offline/OfflineRoom.h"

namespace veloria {

// Converts a game of Ludo to the record that is saved on the device: where each piece stands, whose turn it is, and the
// number rolled if that player has still to move. `firstSeat` is the seat that began the game.
models::OfflineRoomRoundData ToRecord(const rules::ludo::Game& game, int firstSeat);

// Restores a game of Ludo from a saved record. Pieces at impossible positions go back to their starting places.
rules::ludo::Game FromRecord(const models::OfflineRoomRoundData& round, const rules::ludo::Settings& settings);

rules::ludo::Settings SettingsOf(int seats, int winCondition, models::LudoGameType type);

}  // namespace veloria
