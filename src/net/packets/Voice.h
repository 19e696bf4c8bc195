#pragma once

#include "net/packets/Rooms.h"

// The packets of voice channels. A player is in one channel at a time, so most requests don't name the channel.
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
  Text playerId;  // the id of the player who has left the voice channel
  NET_FIELDS(channelName, playerId)
};

struct VoiceSetOrUpdatePropertiesRequest {
  TextMap properties;
  NET_FIELDS(properties)
};

// Tells that the properties of a voice channel have changed. It contains all properties, including those that have
// stayed the same.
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

// The voice channel in which the server still keeps a place for a player who has lost the connection.
struct VoiceChannelCacheResponsePacket {
  Text channelName;
  Text masterClientId;
  TextList subscribers;
  TextMap properties;
  NET_FIELDS(channelName, masterClientId, subscribers, properties)
};

}  // namespace veloria::net
