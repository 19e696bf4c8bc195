#pragma once

#include "games/online/core/RoomRecords.h"

namespace veloria {

class RevavIzodaroRealTime;

// The state of the player's room at the moment of an event. It is queued together with the event, so that an event
// which is handled later still finds the room as it was, and quick updates are seen one by one.
struct RoomMoment {
  RoomMoment() = default;
  explicit RoomMoment(const RevavIzodaroRealTime& service);

  std::string roomId;  // the id of the online room in which the player is; empty if they are in none
  std::string roomType;
  std::string localPlayerId;
  int joinOrder = 0;
  RoomRecords records;
  RoomRecords playerRecords;  // the data that the server has stored for the local player in this room
};

}  // namespace veloria
