#pragma once

#include "net/packets/Rooms.h"
#include "net/packets/Voice.h"

// The envelope in which every message is sent, and the packets for connecting, pings and errors.
namespace veloria::net {

// The envelope around every message between client and server. `action` says what the message is about, and `payload`
// contains the packet with its data.
struct RevavIzodaroOutgoingPacket {
  OutgoingPacketActions action = OutgoingPacketActions::Mirror;
  SendType sendType = SendType::UnReliable;
  Text clientToken;
  Text serverTime;  // the server's time in Unix milliseconds, written in decimal; clients leave it empty
  std::optional<Bytes> payload;
  NET_FIELDS(action, sendType, clientToken, serverTime, payload)
};
using Envelope = RevavIzodaroOutgoingPacket;

// The first message that a client sends after it has connected.
struct ConnectPacket {
  Text appToken;
  std::int32_t appVersion = 0;
  Text clientId;
  NET_FIELDS(appToken, appVersion, clientId)
};

// The server's answer to `ConnectPacket`. It tells how often to send pings, and in which room and voice channel the
// player still has a place. Times are in milliseconds.
struct RemoteConfigPacket {
  std::int32_t pingInterval = 0;
  std::int32_t peerDefaultTtl = 0;
  Text playerId;
  std::optional<RoomCacheResponsePacket> roomCacheData;
  std::optional<VoiceChannelCacheResponsePacket> voiceChannelCache;
  std::uint32_t timeoutLimit = 0;
  std::uint32_t timeoutMin = 0;
  std::uint32_t timeoutMax = 0;
  // How many times per second the client's network loop runs. The name of the field is misleading, because it isn't a
  // delay.
  std::int32_t loopDelayTime = 0;
  NET_FIELDS(pingInterval, peerDefaultTtl, playerId, roomCacheData, voiceChannelCache, timeoutLimit, timeoutMin,
             timeoutMax, loopDelayTime)
  static constexpr std::array keys = {0, 1, 2, 3, 4, 10, 11, 12, 13};
};

// A ping, and also the answer to it. It contains the time at which the ping was sent, in Unix milliseconds.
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
