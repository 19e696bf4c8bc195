#pragma once

#include "net/packets/InRoom.h"
#include "realtime/rooms/Callbacks.h"

namespace veloria {

class RevavIzodaroRealTime;

// A player in the current room. Outside of a room only the local player exists.
class RealTimePlayer {
 public:
  // Creates the local player before the server has sent any data about them.
  explicit RealTimePlayer(RevavIzodaroRealTime& service) : isLocal(true), service_(service) {}
  // Creates a player in a room from the server's data.
  RealTimePlayer(RevavIzodaroRealTime& service, const net::PlayerInfo& info, bool isLocal);

  std::string id;
  const bool isLocal;
  bool isInactive = false;  // whether the player has lost their connection, but keeps their seat
  int joinOrder = 0;
  RoomProperties properties;

  net::PlayerState State() const;
  void SetState(net::PlayerState state) { state_ = state; }  // the local player's state is that of the connection
  bool IsMasterClient() const;
  // Whether this player is the server itself, which takes part in games as a player whose id is that of the room.
  bool IsServer() const;

  // These functions ask the server to change the local player's own properties. The properties in this object change
  // when the server has confirmed it. The functions return whether the request was sent, and throw
  // RevavIzodaroException for other players and outside of a room.
  bool SetOrUpdateProperties(const RoomProperties& setOrUpdateProperties, bool notifyPlayers = true);
  bool RemoveProperties(const std::vector<std::string>& keysToRemove, bool notifyPlayers = true);

  bool operator==(const RealTimePlayer& other) const { return id == other.id; }

 private:
  bool Send(net::OutgoingPacketActions action, const char* operation, net::RoomPlayerPropertiesRequestPacket request);

  RevavIzodaroRealTime& service_;
  net::PlayerState state_ = net::PlayerState::None;
};

}  // namespace veloria
