#pragma once

#include "net/packets/Rooms.h"

// What the members of a room send each other: settings, remote calls, raw data and properties.
namespace veloria::net {

// Changes one setting of a room. `action` says which setting, and only the field for this setting is used.
struct RoomDataRequestPacket {
  RoomActions action = RoomActions::None;
  Text roomId;
  Text password;
  bool isOpen = false;
  bool isVisible = false;
  std::int32_t emptyTtl = 0;
  std::int32_t playersTtl = 0;
  Text masterClientId;
  std::optional<PlayerInfo> playerStateChanged;
  NET_FIELDS(action, roomId, password, isOpen, isVisible, emptyTtl, playersTtl, masterClientId, playerStateChanged)
};

struct RoomDataResponsePacket : RoomDataRequestPacket {
  Text playerId;  // the id of the player who has changed the room's setting
  NET_FIELDS(action, roomId, password, isOpen, isVisible, emptyTtl, playersTtl, masterClientId, playerStateChanged,
             playerId)
};

// Calls a function in the games of the other players in the room. If `fullMethodName` is missing, the server's game
// logic handles the call instead.
struct RpcRequestPacket {
  RpcActions action = RpcActions::All;
  Text roomId;
  Text functionName;
  Text fullMethodName;
  Text createTime;
  std::optional<Value::List> functionParameters;
  NET_FIELDS(action, roomId, functionName, fullMethodName, createTime, functionParameters)
};

struct RpcResponsePacket : RpcRequestPacket {};

struct RoomSendDataRequestPacket {
  Text roomId;
  std::optional<SendOption> sendOption;
  std::optional<Bytes> rawData;
  NET_FIELDS(roomId, sendOption, rawData)
};

struct RoomSendDataResponsePacket {
  Text roomId;
  Text senderPlayerId;
  std::optional<SendOption> sendOption;
  std::optional<Bytes> rawData;
  NET_FIELDS(roomId, senderPlayerId, sendOption, rawData)
};

struct RoomPropertiesRequestPacket {
  Text roomId;
  TextMap roomProperties;
  TextList keysToRemove;
  bool notifyPlayers = false;
  NET_FIELDS(roomId, roomProperties, keysToRemove, notifyPlayers)
};

struct RoomPropertiesResponsePacket {
  Text roomId;
  Text playerId;  // the id of the player who has changed the room's properties
  TextMap roomProperties;
  TextList keysToRemove;
  bool notifyPlayer = false;
  NET_FIELDS(roomId, playerId, roomProperties, keysToRemove, notifyPlayer)
};

// Changes the properties of the player who sends this packet.
struct RoomPlayerPropertiesRequestPacket {
  Text roomId;
  TextMap playerProperties;
  TextList keysToRemove;
  bool notifyPlayers = false;
  NET_FIELDS(roomId, playerProperties, keysToRemove, notifyPlayers)
};

struct RoomPlayerPropertiesResponsePacket {
  Text roomId;
  Text playerId;  // the id of the player whose properties have changed
  TextMap playerProperties;
  TextList keysToRemove;
  bool notifyPlayer = false;
  NET_FIELDS(roomId, playerId, playerProperties, keysToRemove, notifyPlayer)
};

}  // namespace veloria::net
