#pragma once

#include <functional>

#include "games/online/core/RoomRecords.h"

namespace veloria {

// The online room in which the player is now, whichever server it belongs to.
struct PresentRoom {
  static inline std::string id;  // the id of the online room in which the player is; empty if they are in none
  static inline RoomRecords records;
  // Called when the player has invited a friend to the room. Only rooms of the match server need this, because they
  // wait longer for invited friends.
  static inline std::function<void()> onCalled;

  static bool IsIn() { return !id.empty(); }
};

}  // namespace veloria
