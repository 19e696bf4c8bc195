#pragma once

#include "net/codec/Codec.h"
#include "net/packets/Enums.h"

// Packets to create, find, join, count and leave rooms.
namespace veloria::net {

// The settings of a new room. The times for which the server keeps the room and its absent players are in the server's
// own unit, and -1 means for ever.
struct RoomOption {
  std::uint8_t maxPlayer = 0;
  std::int32_t playersTtl = 0;
  std::int32_t emptyRoomTtl = 0;
  TextMap properties;
  Text password;
  NET_FIELDS(maxPlayer, playersTtl, emptyRoomTtl, properties, password)
};

// The receivers of a message within a room. If `targetPlayers` is present, exactly these players receive the message,
// so an empty list reaches nobody. Otherwise `receiverType` decides.
struct SendOption {
  ReceiverType receiverType = ReceiverType::Others;
  TextList targetPlayers;
  NET_FIELDS(receiverType, targetPlayers)
};

// A member of a room. An inactive member has lost the connection, but keeps their place in the room.
struct PlayerInfo {
  Text id;
  bool isInactive = false;
  bool isMasterClient = false;
  TextMap properties;
  std::int32_t joinOrder = 0;
  NET_FIELDS(id, isInactive, isMasterClient, properties, joinOrder)
};

// What a client learns about each room when it searches for rooms.
struct RoomInfo {
  Text id;
  Text type;
  std::int32_t playerCount = 0;
  std::uint8_t maxPlayer = 0;
  std::int32_t playersTtl = 0;
  std::int32_t emptyRoomTtl = 0;
  bool isOpen = false;
  bool isVisible = false;
  bool isPrivate = false;
  Text masterClientId;
  TextMap properties;
  NET_FIELDS(id, type, playerCount, maxPlayer, playersTtl, emptyRoomTtl, isOpen, isVisible, isPrivate, masterClientId,
             properties)
};

// All data of a room: its settings, properties and members.
struct RoomSnapshot {
  Text id;
  Text type;
  std::int32_t playerCount = 0;
  std::uint8_t maxPlayer = 0;
  std::int32_t playersTtl = 0;
  std::int32_t emptyRoomTtl = 0;
  bool isOpen = false;
  bool isVisible = false;
  bool isPrivate = false;
  Text masterClientId;
  std::optional<std::map<std::string, PlayerInfo>> players;
  TextMap properties;
  NET_FIELDS(id, type, playerCount, maxPlayer, playersTtl, emptyRoomTtl, isOpen, isVisible, isPrivate, masterClientId,
             players, properties)
};

struct CreateRoomRequestPacket {
  Text type;
  std::optional<RoomOption> roomOption;
  NET_FIELDS(type, roomOption)
};

struct CreateRoomResponsePacket : RoomSnapshot {};

struct JoinOrCreateRoomRequestPacket {
  Text roomId;
  Text roomType;
  std::optional<RoomOption> roomOption;
  NET_FIELDS(roomId, roomType, roomOption)
};

struct JoinRoomRequestPacket {
  Text roomId;
  Text roomPassword;
  NET_FIELDS(roomId, roomPassword)
};

// Tells that a player has joined a room. Sent to the new member, who is `joinedPlayer`, and to all other members.
struct JoinRoomResponsePacket : RoomSnapshot {
  std::optional<PlayerInfo> joinedPlayer;
  NET_FIELDS(id, type, playerCount, maxPlayer, playersTtl, emptyRoomTtl, isOpen, isVisible, isPrivate, masterClientId,
             players, properties, joinedPlayer)
};

// The room in which the server still keeps a place for a player who has lost the connection.
struct RoomCacheResponsePacket : RoomSnapshot {};

struct FindRoomsRequestPacket {
  Text roomType;
  bool isRequiredProperties = false;
  TextMap properties;
  NET_FIELDS(roomType, isRequiredProperties, properties)
};

struct FindRoomsResponsePacket {
  std::optional<std::vector<RoomInfo>> roomInfos;
  NET_FIELDS(roomInfos)
};

struct LeaveRoomRequestPacket {
  Text roomId;
  bool becomeInactive = false;
  NET_FIELDS(roomId, becomeInactive)
};

struct LeaveRoomResponsePacket {
  std::optional<PlayerInfo> leftPlayer;
  bool becomeInactive = false;
  NET_FIELDS(leftPlayer, becomeInactive)
};

// Asks the server how many rooms and players there are. The server returns `extraData` unchanged, so that the client
// knows to which request the answer belongs.
struct CounterRequestPacket {
  Text roomType;
  bool isRequiredProperties = false;
  TextMap properties;
  Text extraData;
  NET_FIELDS(roomType, isRequiredProperties, properties, extraData)
};

struct CounterResponsePacket {
  Text roomType;
  std::int32_t roomsCount = 0;
  std::int32_t roomPlayersCount = 0;
  Text extraData;
  NET_FIELDS(roomType, roomsCount, roomPlayersCount, extraData)
};

}  // namespace veloria::net
