#pragma once

#include <algorithm>

#include "games/online/core/OnlineScreens.h"
#include "games/online/room/RoomMoment.h"
#include "net/codec/Value.h"
#include "net/packets/Enums.h"

namespace veloria {

class RoomCalls;

// The base class of the objects that handle the player's stay in a room; there is one for each kind of room. It gets
// one event at a time, each with the state that the room had when the event came. If handling an event throws an
// exception, this is logged, and the next event is handled as usual.
class RoomEngine {
 public:
  virtual ~RoomEngine() = default;

  // The object that sends the player's moves and messages to the room.
  virtual RoomCalls& Calls() = 0;

  virtual bool Handles(const std::string& roomType) const = 0;

  virtual void OnCreatedRoom(const RoomMoment& now) = 0;
  virtual void OnJoinedRoom(const RoomMoment& now) = 0;
  virtual void OnRoomPropertiesUpdate(const RoomMoment& now) = 0;
  // Called when the local player's connection has changed while they are inside a room.
  virtual void OnLocalPlayerStateChanged(const RoomMoment& now, net::PlayerState state) = 0;
  virtual void OnLocalPlayerPropertiesUpdate(const RoomMoment& now) = 0;
  virtual void OnLocalPlayerLeftRoom(bool becomeInactive) = 0;
  virtual void OnRemotePlayerLeftRoom(const RoomMoment& now, const std::string& playerId) {}
  virtual void OnRemotePlayerStateChanged(const RoomMoment& now, const std::string& playerId, net::PlayerState state) {}
  virtual void OnRoomSendDataReceived(const RoomMoment& now, const std::string& senderId, const net::Bytes& data) {}

  // Leaves the room, if the player is in one. With `becomeInactive` the server keeps their seat for a while.
  virtual void Dispose(bool becomeInactive) = 0;
  // Takes the player out of the room. They lose their seat and return to the online lobby, unless `leaving` tells to
  // keep the seat or to open the main menu.
  virtual void KickPlayerOut(Leaving leaving) = 0;

  // Whether rooms of this kind can't go on without the connection to the room service.
  virtual bool NeedsRoomService() const { return true; }

  virtual bool IsInRoom() const = 0;
  // Whether the game or talk of the room has begun.
  virtual bool IsGameStarted() const = 0;
  // Whether the game in the room is over; the player may still be looking at the result.
  virtual bool IsGameOver() const = 0;
};

// Holds a `RoomEngine` object for each kind of room, and knows which of them handles the player's present room.
class RoomEngines {
 public:
  // `usual` is the engine for all rooms that no other engine handles. It is also used while the player is in no room.
  explicit RoomEngines(RoomEngine& usual) : usual_(usual) {}

  void AddEngine(RoomEngine& engine) { others_.push_back(&engine); }
  // Finds the `RoomEngine` object that handles rooms of this type.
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
