#pragma once

#include "base/FindBy.h"
#include "models/room/Players.h"

namespace veloria::server {

// The player with this id in a list; null when the list has no such player.
inline models::RoomOnlinePlayer* Find(models::List<models::RoomOnlinePlayer>& players, const std::string& id) {
  return FindBy(players, &models::RoomOnlinePlayer::playerId, id);
}

// The number of the computer player who has the fourth seat at a table for three.
inline constexpr std::uint8_t fourthOfThree = 199;

// Whether a real person plays on this player's seat at the moment.
constexpr bool IsPerson(const models::RoomOnlinePlayer& player) {
  return player.playerType == models::OnlinePlayerType::Player && !IsResident(player);
}

}  // namespace veloria::server
