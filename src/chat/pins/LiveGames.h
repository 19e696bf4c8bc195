#pragma once

#include <optional>
#include <string>
#include <vector>

#include "chat/pins/PinData.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

// Makes pins of running games, for the public chat.
class LiveGames {
 public:
  using OnPin = std::function<void(const PinData&)>;

  // Calls back with the most watched table of a map. If there is none, or the server doesn't answer, tells the player
  // why.
  static void Find(const std::string& gameMode, OnPin onPin);
  // Makes a pin for the game in this room. Gives nothing when the room doesn't tell who plays.
  static std::optional<PinData> MakePin(const RealTimeRoomInfo& room);
  // Finds the room with the most spectators; null when no room can be read.
  static const RealTimeRoomInfo* MostWatched(const std::vector<RealTimeRoomInfo>& rooms);
};

}  // namespace veloria
