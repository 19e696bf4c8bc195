#pragma once

#include <functional>

#include "online/core/RoomRecords.h"

namespace veloria {

// The room in which the player is, whatever its network.
struct PresentRoom {
  static inline std::string id;  // empty outside of one
  static inline RoomRecords records;
  // The player has called a friend to it. Set by rooms that hear of that from nobody else.
  static inline std::function<void()> onCalled;

  static bool IsIn() { return !id.empty(); }
};

}  // namespace veloria
