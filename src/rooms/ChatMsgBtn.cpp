#include "rooms/ChatMsgBtn.h"

#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "rooms/TableTalk.h"

namespace veloria {

VELORIA_COMPONENT(ChatMsgBtn)

void ChatMsgBtn::Describe(Type& type) {
  type.OptionalField("emojiImage", &ChatMsgBtn::emojiImage);
  type.OptionalField("textMsg", &ChatMsgBtn::textMsg);
  type.Operation("ShowChatMsg", &ChatMsgBtn::ShowChatMsg);
  type.Operation("ShowEmoji", &ChatMsgBtn::ShowEmoji);
}

void ChatMsgBtn::ChatInit(const ChatMessageModel& phrase) {
  index = phrase.id;
  GetObject().name = "phrase-" + std::to_string(index);
  textMsg->Set(phrase.words);
}

void ChatMsgBtn::EmojiInit(int emoji) {
  index = emoji;
  GetObject().name = "emoji-" + std::to_string(index);
  emojiImage->picture = TableTalk::PictureOf(emoji);
}

void ChatMsgBtn::ShowChatMsg() { GetObject().FindAbove<TableTalk>()->ShowTextEmoji(index); }

void ChatMsgBtn::ShowEmoji() { GetObject().FindAbove<TableTalk>()->ShowEmoji(index); }

}  // namespace veloria
