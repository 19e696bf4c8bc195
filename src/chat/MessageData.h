#pragma once

#include "chat/ChatConfigs.h"
#include "models/backend/ChatPayloads.h"
#include "net/realtime/chat/ChatMessages.h"

namespace veloria {

// The text that stands in place of a chat message that a moderator has removed, in the player's language.
std::string RemovalNotice();

// Everything that belongs to a chat message apart from its text: its author's name and picture, a sticker, a recording,
// a button. Missing properties have the defaults below.
struct MsgProperty {
  std::string clientName;
  int avatarIndex = 43;
  int levelIndex = 1;
  int legendaryBorder = -1;
  bool kingChat = false;
  VerificationType verificationType = VerificationType::None;
  std::string channelName;
  int reaction = 0;  // a reaction that the message shows instead of a text, such as a heart: 1 to 5, or 0 for none
  // Whether the message's author could write freely, or only send ready-made phrases.
  ChatVisibility visibility = ChatVisibility::None;

  // The message that this one answers: its author and its text.
  bool isReply = false;
  std::string r_name;
  std::string r_msg;
  std::string r_messageId;
  std::string r_clientId;
  VerificationType verificationTypeReply = VerificationType::None;

  std::string voiceObjectId;
  std::string voiceBucketId;
  int voiceDuration = 0;  // the length of a voice message in seconds
  int stickerPackId = -1;
  int stickerItemId = -1;

  // The button below the message, if it has one: its label, and what it opens.
  bool isDozuRizMessage = false;
  models::DozuRizMessageType dozuRizMessageType = models::DozuRizMessageType::None;
  std::string dozuRizButtonText;
  std::string dozuRizMessage;
  std::string dozuRizPayload;

  static MsgProperty Read(const chat::Properties& properties);
  bool HasSticker() const { return stickerPackId >= 0 && stickerItemId >= 0; }
  bool HasVoice() const { return !voiceObjectId.empty(); }
};

// A chat message as the game keeps it.
struct MessageData {
  std::string messageId;
  std::string senderId;
  std::string message;
  std::int64_t createAt = 0;  // when the message was sent, in milliseconds since 1970
  MsgProperty property;
  std::string channel;  // the chat channel from which the message came; empty for private messages
  bool isPrivate = false;
  bool isMine = false;
  bool isRemoved = false;       // whether a moderator has removed this message
  bool isReplyRemoved = false;  // whether a moderator has removed the message that this one answers

  MessageData() = default;
  explicit MessageData(const chat::ChannelMessage& message);
  explicit MessageData(const chat::PrivateMessage& message);

  // The beginning of this chat message, which is quoted in replies to it.
  std::string Quote() const;
};

}  // namespace veloria
