#pragma once

#include "net/packets/Rooms.h"
#include "net/packets/Voice.h"

// The envelope of every message, and the packets that a connection needs for itself.
namespace veloria::net {

// Every message is sent in this envelope, in both directions. `payload` holds the packet that belongs to the action.
struct RevavIzodaroOutgoingPacket {
  OutgoingPacketActions action = OutgoingPacketActions::Mirror;
  SendType sendType = SendType::UnReliable;
  Text clientToken;
  Text serverTime;  // in Unix milliseconds, written in decimal; only the server fills this in
  std::optional<Bytes> payload;
  NET_FIELDS(action, sendType, clientToken, serverTime, payload)
};
using Envelope = RevavIzodaroOutgoingPacket;

// The first message on every link.
struct ConnectPacket {
  Text appToken;
  std::int32_t appVersion = 0;
  Text clientId;
  NET_FIELDS(appToken, appVersion, clientId)
};

// The server's answer to `ConnectPacket`. It tells how to keep the link alive, and what the server still holds for the
// player. Times are in milliseconds.
struct RemoteConfigPacket {
  std::int32_t pingInterval = 0;
  std::int32_t peerDefaultTtl = 0;
  Text playerId;
  std::optional<RoomCacheResponsePacket> roomCacheData;
  std::optional<VoiceChannelCacheResponsePacket> voiceChannelCache;
  std::uint32_t timeoutLimit = 0;
  std::uint32_t timeoutMin = 0;
  std::uint32_t timeoutMax = 0;
  std::int32_t loopDelayTime = 0;  // not a time, despite the name, but the number of passes in a second
  NET_FIELDS(pingInterval, peerDefaultTtl, playerId, roomCacheData, voiceChannelCache, timeoutLimit, timeoutMin,
             timeoutMax, loopDelayTime)
  static constexpr std::array keys = {0, 1, 2, 3, 4, 10, 11, 12, 13};
};

// A ping and its answer. Both hold the moment of sending in Unix milliseconds.
struct MirrorPacket {
  Text customData;
  NET_FIELDS(customData)
};

// Tells why the server has refused a request. It is the payload of every message with a negative action.
struct ErrorPacket {
  std::int32_t code = 0;
  Text message;
  NET_FIELDS(code, message)
};

}  // namespace veloria::net
