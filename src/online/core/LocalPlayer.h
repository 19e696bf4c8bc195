#pragma once

#include "models/room/Players.h"

namespace veloria {

// What rooms need to know of the player at this device, and only other parts of the game can tell.
struct PlayerTraits {
  int level = 1;
  int border = 1;  // the number of the border, see WornBorder
  models::Text clanId = nullptr;
  models::VerificationType verificationType = models::VerificationType::None;
  std::optional<models::GameHistory> gameHistory;
  int pitchLevel = 0;
  bool isSaveGameEnabled = false;
  float tournamentBoosterMultiplier = 0;

  // Reads all that the device knows of the player.
  static PlayerTraits Read();
};

// The player as a room shows them to the others; what the traits don't hold comes from the preferences.
models::RoomOnlinePlayer GetCurrentOnlinePlayer(const PlayerTraits& traits, int joinOrder);

}  // namespace veloria
