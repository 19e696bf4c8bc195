#pragma once

#include <cstdint>

namespace veloria::net {

// The code that says what a message is about. A request, its answer and the event that tells others about it have the
// same code. If the server refuses a request, it answers with the negative code.
enum class OutgoingPacketActions : std::int32_t {
  Mirror = 0,
  ConnectWithRemoteConfig = 101,
  RoomData = 300,
  RoomRpc = 301,
  CreateRoom = 302,
  JoinOrCreateRoom = 303,
  JoinRoom = 304,
  FindRooms = 305,
  LeaveRoom = 306,
  Counter = 307,
  RoomSendData = 308,
  RoomPropertiesUpdate = 309,
  RoomPlayerPropertiesUpdate = 310,
  RoomPropertiesRemove = 311,
  RoomPlayerPropertiesRemove = 312,
  SubscribeTextChannel = 400,
  UnSubscribeTextChannel = 401,
  PublishMessage = 402,
  SendPrivateMessage = 403,
  RemoveChannelMessage = 404,
  RemovePrivateMessage = 405,
  PrivateMessageReceivers = 406,
  PrivateMessageHistory = 407,
  UpdateChannelMessage = 408,
  UpdatePrivateMessage = 409,
  CountChannelSubscribers = 410,
  SubscribeVoiceChannel = 500,
  UnSubscribeVoiceChannel = 501,
  VoiceSetOrUpdateProperties = 502,
  VoiceMasterClientSwitched = 503,
  VoicePublishData = 504,
  ConnectWithRemoteConfigError = -101,
  RoomDataError = -300,
  CreateRoomError = -302,
  JoinRoomError = -304,
  LeaveRoomError = -305,
  RoomUpdateError = -306,
};

enum class SendType : std::int32_t { UnReliable = 0, Reliable = 1 };

enum class ReceiverType : std::int32_t { Others = 0, All = 1, MasterClient = 2 };

// Tells which setting of a room a packet changes.
enum class RoomActions : std::int32_t {
  None = 0,
  GetSelf = 1,
  SetPassword = 2,
  SetIsOpen = 3,
  SetIsVisible = 4,
  SetMasterClient = 5,
  SetTtl = 6,
  SetPlayersTtl = 7,
  PlayerStateChanged = 8,
};

// Tells which members of a room receive a remote call.
enum class RpcActions : std::int32_t {
  All = 0,
  Other = 1,
  MasterClient = 2,
  AllBuffered = 3,
  OtherBuffered = 4,
  AllViaServer = 5,
  AllBufferedViaServer = 6,
};

enum class PlayerState : std::int32_t { None = 0, Connected = 1, Connecting = 2, TimeOutOrDisconnected = 3 };

// The reasons for which servers refuse a request. Packets hold them as plain numbers.
struct RevavIzodaroErrorCodes {
  enum Code : std::int32_t {
    InternalError = -100,
    InvalidAppVersion = -101,
    InvalidAppToken = -102,
    RoomIdNotExist = -302,
    RoomIsNotOpen = -303,
    RoomPasswordMismatch = -304,
    RoomTypeNotExist = -305,
    RoomPlayerNotExist = -306,
    PlayerAlreadyExistInRoom = -307,
    AnotherProcessRunning = -308,
    PlayerIsNotRoomCreator = -309,
    HostHasLeft = -400,  // other machines can't play here any more
  };
};

// The protocols over which a server can be reached, such as TCP. The load balancer uses the same numbers.
enum class ConnectionProtocol : std::uint8_t {
  Tcp = 1,
  TcpSecure = 2,
  WebSocket = 3,
  WebSocketSecure = 4,
  Enet = 5,
  Kcp = 6,
};

}  // namespace veloria::net
