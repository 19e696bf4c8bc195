#pragma once

#include "online/core/RoomRecords.h"

namespace veloria {

// The room in which the player is, whatever its network.
struct PresentRoom {
  static inline std::string id;  // empty outside of one
  static inline RoomRecords records;

  static bool IsIn() { return !id.empty(); }
};

}  // namespace veloria
