#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "chat/pins/PinData.h"
#include "net/realtime/rooms/RealTimeRoom.h"

namespace veloria {

// Creates notices above the public chat that invite players to watch a running game.
class LiveGames {
 public:
  using OnPin = std::function<void(const PinData&)>;

  // Finds the running game with the most spectators on this map, and calls `onPin` with a notice about it. If there is
  // no such game, or the server doesn't answer, the player is told so.
  static void Find(const std::string& gameMode, OnPin onPin);
  // Creates a notice about the game in this room. Returns nothing if the room's data don't contain the players.
  static std::optional<PinData> MakePin(const RealTimeRoomInfo& room);
  // Finds the room whose game has the most spectators; null if no room's data can be read.
  static const RealTimeRoomInfo* MostWatched(const std::vector<RealTimeRoomInfo>& rooms);
};

}  // namespace veloria
