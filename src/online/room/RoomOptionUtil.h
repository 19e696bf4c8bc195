#pragma once

#include "online/core/OnlineCoreManager.h"

namespace veloria {

// Whether people make and choose rooms of this type themselves.
constexpr bool IsChosen(models::RoomType type) {
  return type == models::RoomType::Vip || type == models::RoomType::Custom;
}

// The server's class for rooms of a type; the same class is used to make rooms and to look for them. Rooms of the
// player's own making belong to the game that the player chose last.
std::string GetRoomClass(models::RoomType type);

// How a room is to be made, with everything that its game has to know. Also writes the number of spectators into the
// recipe. Throws Error when no voice server is known.
net::RoomOption GenerateRoomOption(models::OnlineGameModeData& recipe, const OnlineCoreManager& core);

// The shortest and the longest time for which a move is awaited, in milliseconds as text.
std::string GetMinPlayTime(const models::OnlineGameModeData& recipe, const OnlineSettings& settings);
std::string GetMaxPlayTime(const models::OnlineGameModeData& recipe, const OnlineSettings& settings);

}  // namespace veloria
