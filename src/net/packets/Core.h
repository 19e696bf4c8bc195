#pragma once

#include "net/packets/Rooms.h"
#include "net/packets/Voice.h"

// The envelope of every message, and the packets that the connection itself exchanges.
namespace veloria::net {

// Every message in both directions. The payload is the packet of the action.
struct RevavIzodaroOutgoingPacket {
  OutgoingPacketActions action = OutgoingPacketActions::Mirror;
  SendType sendType = SendType::UnReliable;
  Secret clientToken;
  Text serverTime;  // Unix milliseconds in decimal, from the server only
  std::optional<Bytes> payload;
  NET_FIELDS(action, sendType, clientToken, serverTime, payload)
};
using Envelope = RevavIzodaroOutgoingPacket;

// The first message on every link.
struct ConnectPacket {
  Secret appToken;
  std::int32_t appVersion = 0;
  Text clientId;
  NET_FIELDS(appToken, appVersion, clientId)
};

// The server's answer: how to keep the link alive, and what it still holds for the player. Times in milliseconds.
struct RemoteConfigPacket {
  std::int32_t pingInterval = 0;
  std::int32_t peerDefaultTtl = 0;
  Text playerId;
  std::optional<RoomCacheResponsePacket> roomCacheData;
  std::optional<VoiceChannelCacheResponsePacket> voiceChannelCache;
  std::uint32_t timeoutLimit = 0;
  std::uint32_t timeoutMin = 0;
  std::uint32_t timeoutMax = 0;
  std::int32_t loopDelayTime = 0;  // passes a second, despite its name
  NET_FIELDS(pingInterval, peerDefaultTtl, playerId, roomCacheData, voiceChannelCache, timeoutLimit, timeoutMin,
             timeoutMax, loopDelayTime)
  static constexpr std::array keys = {0, 1, 2, 3, 4, 10, 11, 12, 13};
};

// A ping and its echo: the time of sending in Unix milliseconds.
struct MirrorPacket {
  Text customData;
  NET_FIELDS(customData)
};

// The payload of every negative action.
struct ErrorPacket {
  std::int32_t code = 0;
  Text message;
  NET_FIELDS(code, message)
};

}  // namespace veloria::net
