#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

// What people say at the table: the sheet with emojis and ready phrases, and how these appear at the seats.
class TableTalk : public Component {
 public:
  Ref<Object> emojiBtn;
  Ref<Object> emojiPanel;
  Ref<Object> chatListParent;
  Ref<Object> emojiListParent;
  Ref<Object> chatVipObj;  // says that phrases are for VIP holders
  Ref<Object> bubbles;

  // Lists the phrases that make sense in this game.
  void CreateChatList(const OnlineGameModeInfo& map);
  void SetEmojiUI(bool canTalk);
  void OnClickEmoji();

  // Called when the player chooses this phrase: says it at the table.
  void ShowTextEmoji(int phrase);
  void ShowEmoji(int emoji);

  static Picture PictureOf(int emoji);

  void Awake() override;
  static void Describe(Type& type);

 private:
  // Shows that somebody has said this phrase. Phrases that this game doesn't know, or that come from players without a
  // seat, aren't shown.
  void ShowTextReaction(int phrase, const std::string& playerId);
  void ShowEmojiReaction(int emoji, const std::string& playerId);
  // A copy of a template at a player's seat, which leaves by itself; null when the player has no seat.
  Object* PutAtSeat(const std::string& templateName, const std::string& playerId);

  std::map<std::string, Ref<Object>> lastWords_;  // the last words of each player
};

}  // namespace veloria
