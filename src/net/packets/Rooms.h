#pragma once

#include "net/codec/Codec.h"
#include "net/packets/Enums.h"

// Rooms and their members: making, finding, joining, counting and leaving them.
namespace veloria::net {

// How a room is to be made. The times to live are in the server's unit, -1 is for ever.
struct RoomOption {
  std::uint8_t maxPlayer = 0;
  std::int32_t playersTtl = 0;
  std::int32_t emptyRoomTtl = 0;
  TextMap properties;
  Secret password;
  NET_FIELDS(maxPlayer, playersTtl, emptyRoomTtl, properties, password)
};

// Who receives a piece of data: exactly the target players, or those of the receiver type when there is no such list.
// An empty list reaches nobody.
struct SendOption {
  ReceiverType receiverType = ReceiverType::Others;
  TextList targetPlayers;
  NET_FIELDS(receiverType, targetPlayers)
};

// One member of a room. An inactive one has lost its link but keeps its place.
struct PlayerInfo {
  Text id;
  bool isInactive = false;
  bool isMasterClient = false;
  TextMap properties;
  std::int32_t joinOrder = 0;
  NET_FIELDS(id, isInactive, isMasterClient, properties, joinOrder)
};

// A room as the search shows it.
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

// The whole state of one room.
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
  Secret roomPassword;
  NET_FIELDS(roomId, roomPassword)
};

// Goes to the newcomer and to all who are there; `joinedPlayer` is the newcomer.
struct JoinRoomResponsePacket : RoomSnapshot {
  std::optional<PlayerInfo> joinedPlayer;
  NET_FIELDS(id, type, playerCount, maxPlayer, playersTtl, emptyRoomTtl, isOpen, isVisible, isPrivate, masterClientId,
             players, properties, joinedPlayer)
};

// The room that the server still holds for a player who comes back.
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

// `extraData` comes back in the reply, so that the asker knows which question it answers.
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
