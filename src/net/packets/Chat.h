#pragma once

#include "net/codec/Codec.h"

// The packets of text chat: channels with a history, and private messages. Times are Unix milliseconds, written in
// decimal.
namespace veloria::net {

// The name of a message property that prevents duplicates in the chat. If a client doesn't know whether its message has
// arrived, it sends it again with the same value of this property. The server then doesn't publish it twice.
inline constexpr const char* repeatKey = "repeat_key";

// A message in a chat channel. Clients send it to publish a message, and the server to report a new or edited one. Ids
// and times come from the server.
struct ChannelMessage {
  Text messageId;
  Text channelName;
  Text senderId;
  Text message;
  TextMap properties;
  std::int32_t ttl = 0;  // how long the server keeps the chat message, in minutes
  Text createAt;
  Text editedAt;
  NET_FIELDS(messageId, channelName, senderId, message, properties, ttl, createAt, editedAt)
};

struct PrivateMessage {
  Text messageId;
  Text senderId;
  Text receiverId;
  Text message;
  TextMap properties;
  std::int32_t ttl = 0;  // how long the server keeps the private chat message, in minutes
  Text createAt;
  Text editedAt;
  NET_FIELDS(messageId, senderId, receiverId, message, properties, ttl, createAt, editedAt)
};

struct ChatSubscribeRequest {
  TextList channelNames;
  std::int32_t messagesFromHistory = 0;
  NET_FIELDS(channelNames, messagesFromHistory)
};

struct SubscribeResponse {
  TextList channelNamesSubscribed;
  std::optional<std::vector<ChannelMessage>> messagesFromHistory;
  NET_FIELDS(channelNamesSubscribed, messagesFromHistory)
};

struct ChatUnSubscribeRequest {
  TextList channelNames;
  NET_FIELDS(channelNames)
};

struct UnsubscribeResponse {
  TextList channelNames;
  NET_FIELDS(channelNames)
};

struct RemoveChannelMessageRequest {
  Text channelName;
  Text messageId;
  NET_FIELDS(channelName, messageId)
};

struct RemoveChannelMessageResponse : RemoveChannelMessageRequest {};

struct RemovePrivateMessageRequest {
  Text receiverId;  // the id of the other person in the private conversation from which a message is removed
  Text messageId;
  NET_FIELDS(receiverId, messageId)
};

struct RemovePrivateMessageResponse : RemovePrivateMessageRequest {};

// Asks with whom the player has private conversations.
struct PrivateMessageReceiverRequest {
  NET_FIELDS()
};

struct PrivateMessageReceiverResponse {
  TextList receiversClientId;
  NET_FIELDS(receiversClientId)
};

struct PrivateMessageHistoryRequest {
  Text receiverId;  // the id of the other person in the private conversation whose earlier messages are requested
  std::int32_t count = 0;
  NET_FIELDS(receiverId, count)
};

struct PrivateMessageHistoryResponse {
  Text receiverId;  // the id of the other person in the private conversation to which these messages belong
  std::optional<std::vector<PrivateMessage>> messages;
  NET_FIELDS(receiverId, messages)
};

struct UpdateChannelMessageRequest {
  Text messageId;
  Text channelName;
  Text message;
  TextMap properties;
  NET_FIELDS(messageId, channelName, message, properties)
};

struct UpdatePrivateMessageRequest {
  Text receiverId;
  Text messageId;
  Text message;
  TextMap properties;
  NET_FIELDS(receiverId, messageId, message, properties)
};

struct CountSubscribersRequest {
  Text channelName;
  NET_FIELDS(channelName)
};

struct CountSubscribersResponse {
  Text channelName;
  std::int32_t channelsCount = 0;
  std::int32_t subscribersCount = 0;
  NET_FIELDS(channelName, channelsCount, subscribersCount)
};

}  // namespace veloria::net
