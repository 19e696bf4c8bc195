#pragma once

#include "engine/Component.h"
#include "games/online/room/QuickPhrases.h"

namespace veloria {

class Image;
class Translation;

// A button that says something at the table: a phrase or an emoji.
class ChatMsgBtn : public Component {
 public:
  Ref<Image> emojiImage;
  Ref<Translation> messageText;
  int index = 0;  // the number of the button's phrase or emoji, by which the other players' games know it

  void ChatInit(const ChatMessageModel& phrase);
  void EmojiInit(int emoji);
  void ShowChatMsg();
  void ShowEmoji();

  static void Describe(Type& type);
};

}  // namespace veloria
