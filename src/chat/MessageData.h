#pragma once

#include "chat/ChatConfigs.h"
#include "models/backend/ChatPayloads.h"
#include "realtime/chat/ChatMessages.h"

namespace veloria {

// The notice that replaces a message which a moderator has removed, in the player's language.
std::string RemovalNotice();

// What a message says beside its text. Properties that are missing or can't be read have the defaults here.
struct MsgProperty {
  std::string clientName;
  int avatarIndex = 43;
  int levelIndex = 1;
  int legendaryBorder = -1;
  bool kingChat = false;
  VerificationType verificationType = VerificationType::None;
  std::string channelName;
  int reaction = 0;  // the number of the reaction; 0 means none
  // What could be written in the chat when the message was sent, as its sender says.
  ChatVisibility visibility = ChatVisibility::None;

  // The fields about the message that this one answers, if it is an answer.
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

  // The button of the message, if it has one: its words, and what it opens.
  bool isDozuRizMessage = false;
  models::DozuRizMessageType dozuRizMessageType = models::DozuRizMessageType::None;
  std::string dozuRizButtonText;
  std::string dozuRizMessage;
  std::string dozuRizPayload;

  static MsgProperty Read(const chat::Properties& properties);
  bool HasSticker() const { return stickerPackId >= 0 && stickerItemId >= 0; }
  bool HasVoice() const { return !voiceObjectId.empty(); }
};

// One message in the list of a chat.
struct MessageData {
  std::string messageId;
  std::string senderId;
  std::string message;
  std::int64_t createAt = 0;  // when the message was sent, in milliseconds since 1970
  MsgProperty property;
  std::string channel;  // the channel in which the service keeps the message; empty for private ones
  bool isPrivate = false;
  bool isMine = false;
  bool isRemoved = false;       // whether a moderator has removed it
  bool isReplyRemoved = false;  // whether a moderator has removed the message that this one answers

  MessageData() = default;
  explicit MessageData(const chat::ChannelMessage& message);
  explicit MessageData(const chat::PrivateMessage& message);

  // The beginning of the message, as a reply to it quotes it.
  std::string Quote() const;
};

}  // namespace veloria
