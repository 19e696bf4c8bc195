#pragma once

#include "online/core/RoomRecords.h"

namespace veloria {

class RevavIzodaroRealTime;

// The player's room as it was when an event came. It goes with the event, so that an event which waits behind others
// still finds the room that it was about, and updates that come in a burst are seen one by one.
struct RoomMoment {
  RoomMoment() = default;
  explicit RoomMoment(const RevavIzodaroRealTime& service);

  std::string roomId;  // empty outside of a room
  std::string roomType;
  std::string localPlayerId;
  int joinOrder = 0;
  RoomRecords records;
  RoomRecords playerRecords;  // the local player's own records
};

}  // namespace veloria
