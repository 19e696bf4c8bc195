#pragma once

#include "net/codec/Value.h"
#include "net/packets/Enums.h"
#include "online/room/RoomMoment.h"

namespace veloria {

// Leads the player through one kind of rooms. It hears of one event at a time, each with the room as it was then; what
// an operation throws is logged and ends that event alone.
class RoomEngine {
 public:
  virtual ~RoomEngine() = default;

  virtual bool Handles(const std::string& roomType) const = 0;

  virtual void OnCreatedRoom(const RoomMoment& now) = 0;
  virtual void OnJoinedRoom(const RoomMoment& now) = 0;
  virtual void OnRoomPropertiesUpdate(const RoomMoment& now) = 0;
  // Only inside of a room.
  virtual void OnLocalPlayerStateChanged(const RoomMoment& now, net::PlayerState state) = 0;
  virtual void OnLocalPlayerPropertiesUpdate(const RoomMoment& now) = 0;
  virtual void OnLocalPlayerLeftRoom(bool becomeInactive) = 0;
  virtual void OnRemotePlayerLeftRoom(const RoomMoment& now, const std::string& playerId) {}
  virtual void OnRemotePlayerStateChanged(const RoomMoment& now, const std::string& playerId, net::PlayerState state) {}
  virtual void OnRoomSendDataReceived(const RoomMoment& now, const std::string& senderId, const net::Bytes& data) {}

  // Leaves the room, if there is one, and forgets it. Who only becomes inactive keeps his seat for a while.
  virtual void Dispose(bool becomeInactive) = 0;
};

}  // namespace veloria
