#pragma once

#include "models/room/Players.h"

namespace veloria {

// Data about the local player that are shown to others in online rooms, such as their level. They come from other parts
// of the game.
struct PlayerTraits {
  int level = 1;
  int border = 1;  // the number of the decorative border round the player's avatar
  models::Text clanId = nullptr;
  models::VerificationType verificationType = models::VerificationType::None;
  std::optional<models::GameHistory> gameHistory;
  int pitchLevel = 0;
  bool isSaveGameEnabled = false;
  float tournamentBoosterMultiplier = 0;

  // Reads the local player's level, border and so on from the data on the device.
  static PlayerTraits Read();
};

// Makes the record by which the other people in an online room see the local player. Their name, picture and so on are
// read from the preferences.
models::RoomOnlinePlayer GetCurrentOnlinePlayer(const PlayerTraits& traits, int joinOrder);

}  // namespace veloria
