/*
 * Fills the local copy of a room from a server packet and turns the game's wishes into requests
 * that carry the room's id. The setters for open, visible and the two times change the local copy
 * at once and then send. The other requests leave the local fields alone and depend on the
 * server's answer. Most of these throw through the Require helpers before anything is sent,
 * whereas the setters just send nothing if there is no connection.
 */
#include "net/realtime/rooms/RealTimeRoom.h"

#include "net/realtime/rooms/RevavIzodaroRealTime.h"

// The requests by which the game changes its room. RoomEvents.cpp handles the server's messages about the room.
namespace veloria {

using net::RoomActions;

void RealTimeRoomInfo::Read(const auto& packet) {
  // The packet uses 0 for "no limit", while this struct uses -1. So 0 becomes -1, and 30 stays 30.
  const auto timeToLive = [](std::int32_t seconds) { return seconds == 0 ? -1 : seconds; };
  id = packet.id.value_or("");
  type = packet.type.value_or("");
  playersTtl = timeToLive(packet.playersTtl);
  emptyRoomTtl = timeToLive(packet.emptyRoomTtl);
  isOpen = packet.isOpen;
  isVisible = packet.isVisible;
  properties = packet.properties.value_or(RoomProperties());
  playerCount = packet.playerCount;
  maxPlayer = packet.maxPlayer;
  isPrivate = packet.isPrivate;
  masterClientId = packet.masterClientId.value_or("");
}
// The header only declares Read, but its inline constructors call it. These two instantiations let
// other source files link, and another packet type would need its own line here.
template void RealTimeRoomInfo::Read(const net::RoomInfo&);
template void RealTimeRoomInfo::Read(const net::RoomSnapshot&);

// The base class reads the room's own fields first and service_ is set next, so both are ready
// when UpdatePlayers runs.
RealTimeRoom::RealTimeRoom(RevavIzodaroRealTime& service, const net::RoomSnapshot& packet)
    : RealTimeRoomInfo(packet), service_(service) {
  UpdatePlayers(packet);
}

// The result still belongs to `players`. It is valid only as long as something holds the shared
// pointer, so don't keep it across events.
RealTimePlayer* RealTimeRoom::FindPlayer(const std::string& playerId) const {
  const auto found = players.find(playerId);
  return found == players.end() ? nullptr : found->second.get();
}

void RealTimeRoom::Require(bool condition, const char* operation, const std::string& text) const {
  service_.Require(condition, "RealTimeRoom", operation, text);
}

// `operation` names the function in the error, while `name` only completes the sentence. The two
// can differ: SendData reports "You Must Connect Before PublishData".
void RealTimeRoom::RequireConnection(const char* operation, const char* name) const {
  Require(service_.Connection(), operation, std::string("You Must Connect Before ") + name);
}

void RealTimeRoom::RequireRoom(const char* operation, const char* name) const {
  RequireConnection(operation, name);
  Require(!id.empty(), operation, "Current Room Id cant be NullOrEmpty");
}

// A lost connection gives false here instead of an exception, because the setters call this
// without any check. SetMasterClient and SetPassword check with RequireRoom beforehand.
bool RealTimeRoom::SendSetting(net::RoomDataRequestPacket request) {
  request.roomId = id;
  return service_.Connection() && service_.Connection()->SendOp(Action::RoomData, request);
}

void RealTimeRoom::SetIsOpen(bool wanted) {
  // std::exchange stores the new value and returns the old one. If the room is open and `wanted`
  // is false, true differs from false and a request goes out. A second call with false compares
  // false with false and sends nothing.
  if (std::exchange(isOpen, wanted) != wanted) SendSetting({.action = RoomActions::SetIsOpen, .isOpen = wanted});
}

void RealTimeRoom::SetIsVisible(bool wanted) {
  if (std::exchange(isVisible, wanted) != wanted) {
    SendSetting({.action = RoomActions::SetIsVisible, .isVisible = wanted});
  }
}

void RealTimeRoom::SetPlayersTtl(int seconds) {
  if (std::exchange(playersTtl, seconds) != seconds) {
    SendSetting({.action = RoomActions::SetPlayersTtl, .playersTtl = seconds});
  }
}

void RealTimeRoom::SetEmptyRoomTtl(int seconds) {
  if (std::exchange(emptyRoomTtl, seconds) != seconds) {
    SendSetting({.action = RoomActions::SetTtl, .emptyTtl = seconds});
  }
}

bool RealTimeRoom::SetMasterClient(const std::string& masterClientPlayerId) {
  RequireRoom("SetMasterClient", "SetMasterClient");
  // masterClientId keeps its old value here, so IsMasterClient() doesn't change through this call.
  return SendSetting({.action = RoomActions::SetMasterClient, .masterClientId = masterClientPlayerId});
}

bool RealTimeRoom::SetPassword(const std::string& password) {
  RequireRoom("SetPassword", "SetPassword");
  Require(!password.empty(), "SetPassword", "password cant be NullOrEmpty");
  return SendSetting({.action = RoomActions::SetPassword, .password = password});
}

bool RealTimeRoom::SetOrUpdateProperties(const RoomProperties& setOrUpdateProperties, bool notifyPlayers) {
  RequireRoom("SetOrUpdateProperties", "SetProperties");
  return service_.Connection()->SendOp(
      Action::RoomPropertiesUpdate,
      net::RoomPropertiesRequestPacket{
          .roomId = id, .roomProperties = setOrUpdateProperties, .notifyPlayers = notifyPlayers});
}

bool RealTimeRoom::RemoveProperties(const std::vector<std::string>& keysToRemove, bool notifyPlayers) {
  RequireRoom("RemoveProperties", "keysToRemove");
  return service_.Connection()->SendOp(
      Action::RoomPropertiesRemove,
      net::RoomPropertiesRequestPacket{.roomId = id, .keysToRemove = keysToRemove, .notifyPlayers = notifyPlayers});
}

bool RealTimeRoom::SendData(const net::Bytes& rawData, const net::SendOption& sendOption, net::SendType sendType) {
  RequireConnection("SendData", "PublishData");
  return service_.Connection()->SendOp(Action::RoomSendData, net::RoomSendDataRequestPacket{id, sendOption, rawData},
                                       sendType);
}

bool RealTimeRoom::LeaveRoom(bool becomeInactive) {
  RequireConnection("LeaveRoom", "LeaveRoom");
  // The request copies the id, and the connection is fetched through service_, before ForgetRoom.
  // Moving either below that call could read a destroyed object.
  net::LeaveRoomRequestPacket request{id, becomeInactive};
  net::VNRConnection& connection = *service_.Connection();
  service_.ForgetRoom();  // this call may destroy the `RealTimeRoom` itself, so its members aren't used afterwards
  return connection.SendOp(Action::LeaveRoom, request);
}

bool RealTimeRoom::Rpc(const std::string& functionName, const net::Value::List& parameters) {
  RequireConnection("Rpc", "Rpc");
  Require(!functionName.empty(), "Rpc", "functionName cant be NullOrEmpty");
  // No class name is set, which distinguishes this request from the component calls below.
  return service_.Connection()->SendOp(Action::RoomRpc, net::RpcRequestPacket{.action = net::RpcActions::MasterClient,
                                                                              .roomId = id,
                                                                              .functionName = functionName,
                                                                              .functionParameters = parameters});
}

bool RealTimeRoom::Rpc(const std::string& className, const std::string& functionName, net::RpcActions rpcActions,
                       const net::Value::List& parameters) {
  RequireConnection("Rpc", "Rpc");
  Require(!functionName.empty(), "Rpc", "functionName cant be NullOrEmpty");
  // The request is complete before the local call, so the method that runs on this device can't
  // change what is sent.
  net::RpcRequestPacket request{.action = rpcActions,
                                .roomId = id,
                                .functionName = functionName,
                                .fullMethodName = className,
                                .functionParameters = parameters};
  net::VNRConnection* const connection = service_.Connection();
  // All and AllBuffered run the method here first, and other values only send. The local call has
  // already happened even if this function then returns false.
  if (rpcActions == net::RpcActions::All || rpcActions == net::RpcActions::AllBuffered) RpcUtil::Call(request);
  // Sends the request only if the connection is still the same, because the method that was just called on this device
  // may have ended it.
  return connection == service_.Connection() && connection->SendOp(Action::RoomRpc, request);
}

}  // namespace veloria
