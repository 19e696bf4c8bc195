/*
 * Brings the RealTimeRoom in line with the server's packets. A full snapshot replaces the room's
 * data and rebuilds its player list, and later packets change single fields, properties or players
 * in place. Updates, calls, properties and data are dropped if their room id isn't this room's.
 * The room is changed before the event is raised, so listeners see the new state; only a leaving
 * player is removed after the event.
 */
#include "net/realtime/rooms/RevavIzodaroRealTime.h"

// Handles the server's messages about the current room: updates the room, and raises the events.
namespace veloria {

using net::PlayerState;
using net::RoomActions;

namespace {

// Keys that the changes don't name keep their values: {a: 1, b: 2} merged with {b: 3} gives {a: 1,
// b: 3}.
void Merge(RoomProperties& properties, const RoomProperties& changes) {
  for (const auto& [key, value] : changes) properties[key] = value;
}

// A missing list removes nothing, and a key that isn't there is skipped.
void Remove(RoomProperties& properties, const net::TextList& keys) {
  for (const std::string& key : keys.value_or(std::vector<std::string>())) properties.erase(key);
}

}  // namespace

void RealTimeRoom::UpdateRoomData(const net::RoomSnapshot& packet) {
  // The cast limits the assignment to the base class part, so the service reference and the player
  // objects aren't touched here. UpdatePlayers then replaces the players.
  static_cast<RealTimeRoomInfo&>(*this) = RealTimeRoomInfo(packet);
  UpdatePlayers(packet);
}

// Builds new player objects, so a pointer taken from the old list no longer belongs to the room. A
// snapshot without a player list leaves the room empty.
void RealTimeRoom::UpdatePlayers(const net::RoomSnapshot& packet) {
  players.clear();
  if (!packet.players) return;
  for (const auto& [playerId, info] : *packet.players) {
    const bool isLocal = service_.LocalPlayer() && service_.LocalPlayer()->id == playerId;
    const auto player = std::make_shared<RealTimePlayer>(service_, info, isLocal);
    players[playerId] = player;
    // The service has to hold the same object as the list. Otherwise later changes to the local
    // player's state or properties would reach only the list's copy.
    if (isLocal) service_.SetLocalPlayer(player);
  }
}

void RealTimeRoom::ApplyRoomUpdate(const net::RoomDataResponsePacket& packet) {
  if (packet.roomId != id) return;
  service_.Log(net::LogType::Normal, "RealTimeRoom", "ApplyRoomUpdate",
               "Room [" + id + "] Update Received, Action: [" + std::to_string(static_cast<int>(packet.action)) + "]");
  switch (packet.action) {
    case RoomActions::None:
    case RoomActions::GetSelf:
      return;
    case RoomActions::SetPassword:
      isPrivate = true;
      return;
    case RoomActions::SetIsOpen:
      isOpen = packet.isOpen;
      return;
    case RoomActions::SetIsVisible:
      isVisible = packet.isVisible;
      return;
    case RoomActions::SetMasterClient:
      // The id is stored even if the list has no such player, but then there is nobody to pass to
      // the event and none is raised.
      masterClientId = packet.masterClientId.value_or("");
      if (RealTimePlayer* master = FindPlayer(masterClientId)) {
        service_.callbacks.Raise(&IRoomCallbacks::OnMasterClientSwitched, *master);
      }
      return;
    case RoomActions::SetTtl:
      emptyRoomTtl = packet.emptyTtl;
      return;
    case RoomActions::SetPlayersTtl:
      playersTtl = packet.playersTtl;
      return;
    case RoomActions::PlayerStateChanged: {
      // Without player info the id becomes empty, and the lookup decides whether anything happens.
      const net::PlayerInfo info = packet.playerStateChanged.value_or(net::PlayerInfo());
      RealTimePlayer* const player = FindPlayer(info.id.value_or(""));
      if (!player) return;
      // An inactive player still belongs to the room, so they count as connecting and stay in the
      // list.
      const PlayerState state = info.isInactive ? PlayerState::Connecting : PlayerState::Connected;
      player->SetState(state);
      player->isInactive = info.isInactive;
      service_.callbacks.Raise(&IRoomCallbacks::OnPlayerStateChanged, *player, state);
      return;
    }
  }
  // Each case above returns, so only an action without a case gets here.
  throw Error("A room knows no action " + std::to_string(static_cast<int>(packet.action)));
}

void RealTimeRoom::ApplyRpc(const net::RpcResponsePacket& packet) {
  if (packet.roomId == id) RpcUtil::Call(packet);
}

void RealTimeRoom::UpdateRoomProperties(const net::RoomPropertiesResponsePacket& packet) {
  if (packet.roomId != id) return;
  const RoomProperties changes = packet.roomProperties.value_or(RoomProperties());
  Merge(properties, changes);
  // The changes are merged even if nobody is to be notified. Listeners get only the changed
  // entries, not all properties.
  if (packet.notifyPlayer) service_.callbacks.Raise(&IRoomCallbacks::OnRoomPropertiesUpdate, changes);
}

void RealTimeRoom::RemoveRoomProperties(const net::RoomPropertiesResponsePacket& packet) {
  if (packet.roomId != id) return;
  Remove(properties, packet.keysToRemove);
  if (!packet.notifyPlayer) return;
  // The event carries the properties from the packet, or an empty set, and not the keys that were
  // removed.
  service_.callbacks.Raise(&IRoomCallbacks::OnRoomPropertiesUpdate, packet.roomProperties.value_or(RoomProperties()));
}

void RealTimeRoom::UpdateRoomPlayerProperties(const net::RoomPlayerPropertiesResponsePacket& packet) {
  RealTimePlayer* const player = FindPlayer(packet.playerId.value_or(""));
  if (packet.roomId != id || !player) return;
  const RoomProperties changes = packet.playerProperties.value_or(RoomProperties());
  Merge(player->properties, changes);
  if (packet.notifyPlayer) service_.callbacks.Raise(&IRoomCallbacks::OnPlayerPropertiesUpdate, *player, changes);
}

void RealTimeRoom::RemoveRoomPlayerProperties(const net::RoomPlayerPropertiesResponsePacket& packet) {
  RealTimePlayer* const player = FindPlayer(packet.playerId.value_or(""));
  if (packet.roomId != id || !player) return;
  Remove(player->properties, packet.keysToRemove);
  if (!packet.notifyPlayer) return;
  service_.callbacks.Raise(&IRoomCallbacks::OnPlayerPropertiesUpdate, *player,
                           packet.playerProperties.value_or(RoomProperties()));
}

void RealTimeRoom::DataReceived(const net::RoomSendDataResponsePacket& packet, net::SendType sendType) {
  RealTimePlayer* const sender = FindPlayer(packet.senderPlayerId.value_or(""));
  // The event takes the sender by reference, so data from somebody who isn't in the list can't be
  // passed on.
  if (packet.roomId != id || !sender) return;
  service_.callbacks.Raise(&IRoomCallbacks::OnRoomSendDataReceived, *sender, packet.rawData.value_or(net::Bytes()),
                           packet.sendOption.value_or(net::SendOption()), sendType);
}

void RealTimeRoom::JoinPlayer(const net::PlayerInfo& playerInfo, bool isOpenNow) {
  const std::string playerId = playerInfo.id.value_or("");
  // A repeated join changes nothing, not even whether the room is open, and raises no second
  // event.
  if (FindPlayer(playerId)) return;
  const auto player = std::make_shared<RealTimePlayer>(service_, playerInfo, false);
  players[playerId] = player;
  playerCount = static_cast<int>(players.size());
  SetIsOpen(isOpenNow);
  service_.callbacks.Raise(&IRoomCallbacks::OnPlayerEnteredRoom, *player);
}

void RealTimeRoom::LeavePlayer(const net::PlayerInfo& playerInfo, bool becomeInactive) {
  const auto found = players.find(playerInfo.id.value_or(""));
  if (found == players.end()) return;
  // This copy keeps the player alive during the event and after the erase, when the list no longer
  // holds them.
  const std::shared_ptr<RealTimePlayer> player = found->second;
  // The player is still in the list and in playerCount while listeners run. The local player's own
  // departure raises no event here.
  if (!player->isLocal) service_.callbacks.Raise(&IRoomCallbacks::OnPlayerLeftRoom, *player, becomeInactive);
  // Erases by id because a listener may have changed the list, which could make the iterator found
  // above invalid.
  players.erase(player->id);
  playerCount = static_cast<int>(players.size());
}

}  // namespace veloria
