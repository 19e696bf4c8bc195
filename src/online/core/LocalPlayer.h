#pragma once

#include "models/room/Players.h"

namespace veloria {

// The facts about the local player that are sent to online rooms, but belong to other parts of the game, such as the
// level.
struct PlayerTraits {
  int level = 1;
  int border = 1;  // the number of the decorative border round the player's avatar
  models::Text clanId = nullptr;
  models::VerificationType verificationType = models::VerificationType::None;
  std::optional<models::GameHistory> gameHistory;
  int pitchLevel = 0;
  bool isSaveGameEnabled = false;
  float tournamentBoosterMultiplier = 0;

  // Reads these facts about the local player from the device.
  static PlayerTraits Read();
};

// The local player's entry in a room's list of players, as the others see it. What `PlayerTraits` doesn't hold comes
// from the preferences.
models::RoomOnlinePlayer GetCurrentOnlinePlayer(const PlayerTraits& traits, int joinOrder);

}  // namespace veloria
