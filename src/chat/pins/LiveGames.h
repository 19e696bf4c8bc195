#pragma once

#include <optional>
#include <string>
#include <vector>

#include "chat/pins/PinData.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

// Running games as pins of the public chat.
class LiveGames {
 public:
  using OnPin = std::function<void(const PinData&)>;

  // Calls back with the most watched table of a map. Tells why when there is none, or the server doesn't answer.
  static void Find(const std::string& gameMode, OnPin onPin);
  // Nothing when the room doesn't say who plays.
  static std::optional<PinData> MakePin(const RealTimeRoomInfo& room);
  // The first one of those with the most spectators; null when none can be read.
  static const RealTimeRoomInfo* MostWatched(const std::vector<RealTimeRoomInfo>& rooms);
};

}  // namespace veloria
