#pragma once

#include "net/packets/InRoom.h"
#include "net/realtime/rooms/Callbacks.h"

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
  // Sets the connection state of another player. For the local player this has no effect, because their state is always
  // that of the game's own connection.
  void SetState(net::PlayerState state) { state_ = state; }
  bool IsMasterClient() const;
  // Whether this player is the server itself. It takes part in games like a player, and the id of the room is its
  // player id.
  bool IsServer() const;

  // These functions ask the server to change the data that it stores for the local player in the room. `properties`
  // changes when the server has confirmed it. The functions return whether the request was sent, and throw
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
