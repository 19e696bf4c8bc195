#pragma once

#include "online/core/OnlineCoreManager.h"

namespace veloria {

// Whether rooms of this type are created and chosen by the players themselves.
constexpr bool IsChosen(models::RoomType type) {
  return type == models::RoomType::Vip || type == models::RoomType::Custom;
}

// The server's name for the class of rooms of this type, which is needed to create rooms and to search for them. For
// rooms that players create themselves, it depends on the game that the player chose last.
std::string GetRoomClass(models::RoomType type);

// The options with which a room is created, including the rules of its game. Also writes the number of spectators into
// the request. Throws Error when no voice server is known.
net::RoomOption GenerateRoomOption(models::OnlineGameModeData& recipe, const OnlineCoreManager& core);

// The shortest and the longest time for which the server waits for a player's move, in milliseconds as text.
std::string GetMinPlayTime(const models::OnlineGameModeData& recipe, const OnlineSettings& settings);
std::string GetMaxPlayTime(const models::OnlineGameModeData& recipe, const OnlineSettings& settings);

}  // namespace veloria
