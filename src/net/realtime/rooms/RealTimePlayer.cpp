/*
 * Answers questions about a player from the service's current connection and room, and sends the
 * local player's property changes to the server. State and role are worked out at each call, so
 * they follow the room without being updated. Both property functions check that the player is
 * local, then go through Send, which adds the room's id.
 */
#include "net/realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

using net::PlayerState;

// A player whom the server reports as inactive starts in the state Connecting, otherwise in
// Connected. A missing id becomes an empty string.
RealTimePlayer::RealTimePlayer(RevavIzodaroRealTime& service, const net::PlayerInfo& info, bool isLocal)
    : id(info.id.value_or("")),
      isLocal(isLocal),
      isInactive(info.isInactive),
      joinOrder(info.joinOrder),
      properties(info.properties.value_or(RoomProperties())),
      service_(service),
      state_(info.isInactive ? PlayerState::Connecting : PlayerState::Connected) {}

PlayerState RealTimePlayer::State() const { return isLocal ? service_.CurrentState() : state_; }

bool RealTimePlayer::IsMasterClient() const {
  // InRoom() is tested first, so that CurrentRoom() is used only while there is a room.
  return service_.InRoom() && service_.CurrentRoom()->masterClientId == id;
}

bool RealTimePlayer::IsServer() const { return service_.InRoom() && service_.CurrentRoom()->id == id; }

bool RealTimePlayer::SetOrUpdateProperties(const RoomProperties& setOrUpdateProperties, bool notifyPlayers) {
  service_.Require(isLocal, "RealTimePlayer", "SetOrUpdateProperties", "You Cant Set Other Players Properties");
  return Send(net::OutgoingPacketActions::RoomPlayerPropertiesUpdate, "SetProperties",
              {.playerProperties = setOrUpdateProperties, .notifyPlayers = notifyPlayers});
}

bool RealTimePlayer::RemoveProperties(const std::vector<std::string>& keysToRemove, bool notifyPlayers) {
  service_.Require(isLocal, "RealTimePlayer", "RemoveProperties", "You Cant Remove Other Players Properties");
  return Send(net::OutgoingPacketActions::RoomPlayerPropertiesRemove, "RemoveProperties",
              {.keysToRemove = keysToRemove, .notifyPlayers = notifyPlayers});
}

bool RealTimePlayer::Send(net::OutgoingPacketActions action, const char* operation,
                          net::RoomPlayerPropertiesRequestPacket request) {
  // The text needs a std::string, because two C strings can't be joined with +.
  const std::string suffix = operation;
  service_.Require(service_.Connection(), "RealTimePlayer", operation, "You Must Connect Before " + suffix);
  service_.Require(service_.InRoom(), "RealTimePlayer", operation, "You Must Join Or Create Before " + suffix);
  request.roomId = service_.CurrentRoom()->id;
  return service_.Connection()->SendOp(action, request);
}

}  // namespace veloria
