#pragma once

#include "net/codec/Value.h"
#include "net/packets/Enums.h"
#include "online/core/OnlineScreens.h"
#include "online/room/RoomMoment.h"

namespace veloria {

class RoomCalls;

// The base class of the objects that lead the player through one kind of rooms. It gets one event at a time, each with
// the state of the room when the event came. An exception is logged, and ends only the handling of that event.
class RoomEngine {
 public:
  virtual ~RoomEngine() = default;

  // Sends the player's calls and messages to the room.
  virtual RoomCalls& Calls() = 0;

  virtual bool Handles(const std::string& roomType) const = 0;

  virtual void OnCreatedRoom(const RoomMoment& now) = 0;
  virtual void OnJoinedRoom(const RoomMoment& now) = 0;
  virtual void OnRoomPropertiesUpdate(const RoomMoment& now) = 0;
  // Called only while the player is inside a room.
  virtual void OnLocalPlayerStateChanged(const RoomMoment& now, net::PlayerState state) = 0;
  virtual void OnLocalPlayerPropertiesUpdate(const RoomMoment& now) = 0;
  virtual void OnLocalPlayerLeftRoom(bool becomeInactive) = 0;
  virtual void OnRemotePlayerLeftRoom(const RoomMoment& now, const std::string& playerId) {}
  virtual void OnRemotePlayerStateChanged(const RoomMoment& now, const std::string& playerId, net::PlayerState state) {}
  virtual void OnRoomSendDataReceived(const RoomMoment& now, const std::string& senderId, const net::Bytes& data) {}

  // Leaves the room, if there is one, and forgets it. A player who only becomes inactive keeps their seat for a while.
  virtual void Dispose(bool becomeInactive) = 0;
  // Removes the player from the room, whatever the reason. They lose their seat and return to the lobby, unless
  // `leaving` says otherwise. The function finds out by itself whether the player was playing.
  virtual void KickPlayerOut(Leaving leaving) = 0;

  // Whether rooms of this kind can't go on without the connection to the room service.
  virtual bool NeedsRoomService() const { return true; }

  virtual bool IsInRoom() const = 0;
  // Whether the game or talk of the room has begun.
  virtual bool IsGameStarted() const = 0;
  // Whether the game in the room is over; the player may still be looking at the result.
  virtual bool IsGameOver() const = 0;
};

// Holds the engines for all kinds of rooms, and knows which of them handles the player's present room.
class RoomEngines {
 public:
  // `usual` is the engine for all rooms that no other engine handles. It is also used while the player is in no room.
  explicit RoomEngines(RoomEngine& usual) : usual_(usual) {}

  void AddEngine(RoomEngine& engine) { others_.push_back(&engine); }
  // Finds the engine that handles rooms of this type.
  RoomEngine& For(const std::string& roomType) const {
    return Find([&](const RoomEngine* engine) { return engine->Handles(roomType); });
  }
  RoomEngine& Present() const {
    return Find([](const RoomEngine* engine) { return engine->IsInRoom(); });
  }

 private:
  RoomEngine& Find(const auto& condition) const {
    const auto found = std::ranges::find_if(others_, condition);
    return found == others_.end() ? usual_ : **found;
  }

  RoomEngine& usual_;
  std::vector<RoomEngine*> others_;
};

}  // namespace veloria
