#pragma once

#include "net/packets/InRoom.h"
#include "realtime/rooms/Callbacks.h"

namespace veloria {

class RevavIzodaroRealTime;

// A member of the current room, or the local player outside of one.
class RealTimePlayer {
 public:
  // The local player as he comes in.
  explicit RealTimePlayer(RevavIzodaroRealTime& service) : isLocal(true), service_(service) {}
  // A member of a room, as the server tells of him.
  RealTimePlayer(RevavIzodaroRealTime& service, const net::PlayerInfo& info, bool isLocal);

  std::string id;
  const bool isLocal;
  bool isInactive = false;  // has no link, but still a seat
  int joinOrder = 0;
  RoomProperties properties;

  net::PlayerState State() const;
  void SetState(net::PlayerState state) { state_ = state; }  // the local player's is that of the connection
  bool IsMasterClient() const;
  // The server's own part in the game acts as a player with the room's id.
  bool IsServer() const;

  // Change the local player's own properties; the copy here changes when the server says so. True when the request was
  // sent; RevavIzodaroException for other players or without a room.
  bool SetOrUpdateProperties(const RoomProperties& setOrUpdateProperties, bool notifyPlayers = true);
  bool RemoveProperties(const std::vector<std::string>& keysToRemove, bool notifyPlayers = true);

  bool operator==(const RealTimePlayer& other) const { return id == other.id; }

 private:
  bool Send(net::OutgoingPacketActions action, const char* operation, net::RoomPlayerPropertiesRequestPacket request);

  RevavIzodaroRealTime& service_;
  net::PlayerState state_ = net::PlayerState::None;
};

}  // namespace veloria
