#pragma once

#include "games/online/core/OnlineCoreManager.h"

namespace veloria {

// Whether players create rooms of this type themselves, and choose which of them to join.
constexpr bool IsChosen(models::RoomType type) {
  return type == models::RoomType::Vip || type == models::RoomType::Custom;
}

// The server's name for the class of rooms of this type, which is needed to create rooms and to search for them. For
// rooms that players create themselves, it depends on the game that the player chose last.
std::string GetRoomClass(models::RoomType type);

// The options with which the server creates a room, including the rules of its game. Also writes into `recipe` how many
// spectators the room can hold. Throws Error when no voice server is known.
net::RoomOption GenerateRoomOption(models::OnlineGameModeData& recipe, const OnlineCoreManager& core);

// The shortest and the longest time for which the server waits for a player's move, in milliseconds as text.
std::string GetMinPlayTime(const models::OnlineGameModeData& recipe, const OnlineSettings& settings);
std::string GetMaxPlayTime(const models::OnlineGameModeData& recipe, const OnlineSettings& settings);

}  // namespace veloria
