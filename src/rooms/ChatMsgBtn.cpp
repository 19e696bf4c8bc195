/*
 * A button keeps the number that ChatInit or EmojiInit gives it, and ShowChatMsg or ShowEmoji
 * later hands that number to the TableTalk above it.
 */
#include "rooms/ChatMsgBtn.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "rooms/TableTalk.h"

namespace veloria {

VELORIA_COMPONENT(ChatMsgBtn)

void ChatMsgBtn::Describe(Type& type) {
  // Both are optional, since a phrase's button uses only messageText and an emoji's only
  // emojiImage.
  VELORIA_OPTIONAL_FIELDS(ChatMsgBtn, emojiImage, messageText);
  VELORIA_OPERATIONS(ChatMsgBtn, ShowChatMsg, ShowEmoji);
}

void ChatMsgBtn::ChatInit(const ChatMessageModel& phrase) {
  index = phrase.id;
  GetObject().name = "phrase-" + std::to_string(index);
  messageText->Set(phrase.words);
}

void ChatMsgBtn::EmojiInit(int emoji) {
  index = emoji;
  GetObject().name = "emoji-" + std::to_string(index);
  emojiImage->picture = TableTalk::PictureOf(emoji);
}

void ChatMsgBtn::ShowChatMsg() { GetObject().FindAbove<TableTalk>()->ShowTextEmoji(index); }

void ChatMsgBtn::ShowEmoji() { GetObject().FindAbove<TableTalk>()->ShowEmoji(index); }

}  // namespace veloria
