#pragma once

#include "net/packets/Rooms.h"

// Voice channels: a player is in one at a time, so most requests don't name it.
namespace veloria::net {

struct VoiceSubscribeRequest {
  Text channelName;
  NET_FIELDS(channelName)
};

struct VoiceSubscribeResponse {
  Text channelName;
  Text masterClientId;
  TextMap properties;
  NET_FIELDS(channelName, masterClientId, properties)
};

struct VoiceUnSubscribeRequest {
  NET_FIELDS()
};

struct VoiceUnsubscribeResponse {
  Text channelName;
  Text playerId;  // who left
  NET_FIELDS(channelName, playerId)
};

struct VoiceSetOrUpdatePropertiesRequest {
  TextMap properties;
  NET_FIELDS(properties)
};

// Holds all properties of the channel after the change.
struct VoiceSetOrUpdatePropertiesResponse {
  Text channelName;
  TextMap properties;
  NET_FIELDS(channelName, properties)
};

struct VoiceMasterClientSwitchResponse {
  Text channelName;
  Text masterClientId;
  NET_FIELDS(channelName, masterClientId)
};

struct VoicePublishDataRequest {
  std::optional<SendOption> sendOption;
  std::optional<Bytes> data;
  NET_FIELDS(sendOption, data)
};

struct VoicePublishDataResponse {
  Text channelName;
  Text senderId;
  std::optional<SendOption> sendOption;
  std::optional<Bytes> data;
  NET_FIELDS(channelName, senderId, sendOption, data)
};

// The channel that the server still holds for a player who comes back.
struct VoiceChannelCacheResponsePacket {
  Text channelName;
  Text masterClientId;
  TextList subscribers;
  TextMap properties;
  NET_FIELDS(channelName, masterClientId, subscribers, properties)
};

}  // namespace veloria::net
