#pragma once

#include "chat/ChatConfigs.h"
#include "models/backend/ChatPayloads.h"
#include "realtime/chat/ChatMessages.h"

namespace veloria {

// Stands where a moderator has removed words, in the player's language.
std::string RemovalNotice();

// What a message says beside its text. What it lacks, or says in a form that can't be read, has the value that stands
// here.
struct MsgProperty {
  std::string clientName;
  int avatarIndex = 43;
  int levelIndex = 1;
  int legendaryBorder = -1;
  bool kingChat = false;
  VerificationType verificationType = VerificationType::None;
  std::string channelName;
  int reaction = 0;                                  // 0: none
  ChatVisibility visibility = ChatVisibility::None;  // of the chat when it was sent, as its sender says

  // The message that it answers.
  bool isReply = false;
  std::string r_name;
  std::string r_msg;
  std::string r_messageId;
  std::string r_clientId;
  VerificationType verificationTypeReply = VerificationType::None;

  std::string voiceObjectId;
  std::string voiceBucketId;
  int voiceDuration = 0;  // seconds
  int stickerPackId = -1;
  int stickerItemId = -1;

  // A message with a button that leads somewhere.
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
  std::int64_t createAt = 0;  // Unix milliseconds
  MsgProperty property;
  std::string channel;  // in which the service keeps it; empty for private ones
  bool isPrivate = false;
  bool isMine = false;
  bool isRemoved = false;       // by a moderator
  bool isReplyRemoved = false;  // the message that it answers was

  MessageData() = default;
  explicit MessageData(const chat::ChannelMessage& message);
  explicit MessageData(const chat::PrivateMessage& message);

  // What a reply to it quotes, in a few words.
  std::string Quote() const;
};

}  // namespace veloria
