#pragma once

#include "chat/MessageData.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace veloria {

class Animation;
class BasePlayer;
class Chat;
class VoiceMessage;

// One message as the chat shows it. A template holds only those parts that its kind of message needs. While the list
// scrolls, the same object is used for other messages, so every part is set anew for each message.
class ChatObject : public Component {
 public:
  // --- The speaker ---
  Ref<BasePlayer> basePlayer;
  Ref<Text> nickName;
  Ref<Image> verifyImage;
  Ref<Text> time;
  // --- What is said ---
  Ref<Text> msg;
  Ref<Image> sticker;
  Ref<Object> stickerLoading;
  Ref<Image> reaction;
  Ref<VoiceMessage> voice;
  Ref<Object> dozuRizButton;
  Ref<Text> dozuRizButtonText;
  // --- The answered message ---
  Ref<Object> replied;
  Ref<Text> nickNameReplayed;
  Ref<Image> verifyReplyImage;
  Ref<Text> msgReplayed;
  // --- Looks ---
  Ref<Object> privateLook;  // a coloured layer over the bubbles of private messages
  Ref<Object> replyLook;    // a coloured layer over the bubbles of answers to the player
  Ref<Object> foundLook;    // shown for a moment when the player has looked for this message
  Ref<Animation> bubble;
  Color ink;
  Color removedInk;
  Ref<Object> optionsButton;

  void SetData(const MessageData& data, const Chat& chat);
  void ShowNew();
  void ShowFound();

  // --- Taps ---
  void OnClickAvatar();
  void GoToReplyMessage();
  void GoToSticker();
  void Option();
  void OnClickDozuRizBtn();

  static void Describe(Type& type);

 private:
  void ShowSpeaker(const MessageData& data);
  void ShowWords(const MessageData& data);
  void ShowReply(const MessageData& data);
  // Calls `act` with the message that this object shows and with its chat, if both are still there.
  void With(const std::function<void(Chat&, const MessageData&)>& act) const;

  std::string messageId_;
};

}  // namespace veloria
