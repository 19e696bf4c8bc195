#pragma once

#include <functional>

#include "chat/MessageData.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace veloria {

class Animation;
class BasePlayer;
class Chat;
class VoiceMessage;

// Draws one chat message: its author, text, sticker or recording, and the message that it answers. The same object is
// used again for other messages when the list scrolls.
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
  Ref<Object> privateLook;  // a coloured layer that marks private messages
  Ref<Object> replyLook;    // a coloured layer that marks answers to this player's messages
  Ref<Object> foundLook;    // a highlight for the message to which the list has just scrolled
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
  // Calls `act` with the chat window and the message that this object shows. Does nothing if the message was removed.
  void With(const std::function<void(Chat&, const MessageData&)>& act) const;

  std::string messageId_;
};

}  // namespace veloria
