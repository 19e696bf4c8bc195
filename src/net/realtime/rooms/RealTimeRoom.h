#pragma once

#include <memory>

#include "net/packets/InRoom.h"
#include "net/realtime/rooms/RealTimePlayer.h"

namespace veloria {

// A room as it appears in the server's lists of rooms. The times after which an empty room or an absent player is
// removed are in seconds, and -1 means never.
struct RealTimeRoomInfo {
  std::string id;
  std::string type;
  int playersTtl = -1;
  int emptyRoomTtl = -1;
  bool isOpen = true;
  bool isVisible = true;
  RoomProperties properties;
  int playerCount = 0;
  std::uint8_t maxPlayer = 0;
  bool isPrivate = false;
  std::string masterClientId;

  RealTimeRoomInfo() = default;
  explicit RealTimeRoomInfo(const net::RoomInfo& packet) { Read(packet); }
  explicit RealTimeRoomInfo(const net::RoomSnapshot& packet) { Read(packet); }

  bool operator==(const RealTimeRoomInfo& other) const { return id == other.id; }

 private:
  void Read(const auto& packet);
};

// The room in which the player is. This object is a copy of the server's room, and changes when the server sends a
// change. Each function that sends a request returns whether it was sent, and throws RevavIzodaroException if the
// request makes no sense.
class RealTimeRoom : public RealTimeRoomInfo {
 public:
  RealTimeRoom(RevavIzodaroRealTime& service, const net::RoomSnapshot& packet);

  std::map<std::string, std::shared_ptr<RealTimePlayer>> players;  // the members of the room, by player id
  RealTimePlayer* FindPlayer(const std::string& playerId) const;

  // These functions change a setting of the room. The server is told only if the new value differs from the old one.
  void SetIsOpen(bool isOpen);
  void SetIsVisible(bool isVisible);
  void SetPlayersTtl(int seconds);
  void SetEmptyRoomTtl(int seconds);

  bool SetMasterClient(const std::string& masterClientPlayerId);
  bool SetPassword(const std::string& password);
  bool SetOrUpdateProperties(const RoomProperties& setOrUpdateProperties, bool notifyPlayers = true);
  bool RemoveProperties(const std::vector<std::string>& keysToRemove, bool notifyPlayers = true);
  bool SendData(const net::Bytes& rawData, const net::SendOption& sendOption,
                net::SendType sendType = net::SendType::Reliable);
  // Leaves the room. After this call the room is no longer the current one.
  bool LeaveRoom(bool becomeInactive);

  // Calls a function of the game's logic on the server, for example to make a move.
  bool Rpc(const std::string& functionName, const net::Value::List& parameters);
  // Calls a method of the component class T on the devices of the other players in the room. With `All` the method is
  // first called on this device, too.
  template <typename T>
  bool Rpc(const std::string& functionName, net::RpcActions rpcActions, const net::Value::List& parameters) {
    return Rpc(T::rpcs.ClassName(), functionName, rpcActions, parameters);
  }

  // --- What the server tells. The service passes it on; messages about other rooms are ignored. ---
  void UpdateRoomData(const net::RoomSnapshot& packet);
  void ApplyRoomUpdate(const net::RoomDataResponsePacket& packet);
  void ApplyRpc(const net::RpcResponsePacket& packet);
  void UpdateRoomProperties(const net::RoomPropertiesResponsePacket& packet);
  void RemoveRoomProperties(const net::RoomPropertiesResponsePacket& packet);
  void UpdateRoomPlayerProperties(const net::RoomPlayerPropertiesResponsePacket& packet);
  void RemoveRoomPlayerProperties(const net::RoomPlayerPropertiesResponsePacket& packet);
  void DataReceived(const net::RoomSendDataResponsePacket& packet, net::SendType sendType);
  void JoinPlayer(const net::PlayerInfo& playerInfo, bool isOpen);
  void LeavePlayer(const net::PlayerInfo& playerInfo, bool becomeInactive);

 private:
  using Action = net::OutgoingPacketActions;

  bool Rpc(const std::string& className, const std::string& functionName, net::RpcActions rpcActions,
           const net::Value::List& parameters);
  void UpdatePlayers(const net::RoomSnapshot& packet);
  void Require(bool condition, const char* operation, const std::string& text) const;
  void RequireConnection(const char* operation, const char* name) const;
  void RequireRoom(const char* operation, const char* name) const;
  bool SendSetting(net::RoomDataRequestPacket request);

  RevavIzodaroRealTime& service_;
};

}  // namespace veloria
