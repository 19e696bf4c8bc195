#pragma once

#include <functional>

#include "online/core/RoomRecords.h"

namespace veloria {

// What is known of the room in which the player is now, whichever network it belongs to.
struct PresentRoom {
  static inline std::string id;  // empty while the player is in no room
  static inline RoomRecords records;
  // Called when the player has called a friend to the room. Set by rooms that can't hear of the call in another way.
  static inline std::function<void()> onCalled;

  static bool IsIn() { return !id.empty(); }
};

}  // namespace veloria
