#pragma once

#include "net/codec/Value.h"
#include "net/packets/Enums.h"
#include "online/core/OnlineScreens.h"
#include "online/room/RoomMoment.h"

namespace veloria {

class RoomCalls;

// Leads the player through one kind of rooms. It is told one event at a time, each with the room as it was then. If a
// function throws, that is logged and ends this event alone.
class RoomEngine {
 public:
  virtual ~RoomEngine() = default;

  // The object by which the player sends something to the room.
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
  // Takes the player out of the room, whatever the reason: for good and back to the lobby, unless `leaving` says
  // otherwise. The room itself finds out whether the player was playing.
  virtual void KickPlayerOut(Leaving leaving) = 0;

  // Whether the rooms of this kind are lost with the link to the room service.
  virtual bool NeedsRoomService() const { return true; }

  virtual bool IsInRoom() const = 0;
  // Whether the game or talk of the room has begun.
  virtual bool IsGameStarted() const = 0;
  // Whether the game in the room is over; the player may still be looking at the result.
  virtual bool IsGameOver() const = 0;
};

// The engines for all kinds of rooms, and the one that leads through the present room.
class RoomEngines {
 public:
  // `usual` handles every room that no other engine handles, and the player while they are in none.
  explicit RoomEngines(RoomEngine& usual) : usual_(usual) {}

  void AddEngine(RoomEngine& engine) { others_.push_back(&engine); }
  // Finds the engine that leads the player through rooms of this type.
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
