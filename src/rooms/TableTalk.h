#pragma once

#include <map>
#include <string>

#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "games/maps/OnlineGameModeInfo.h"

namespace veloria {

// The emojis and ready phrases that players send at a table: the sheet from which they choose, and the speech bubbles
// at the seats.
class TableTalk : public Component {
 public:
  Ref<Object> emojiBtn;
  Ref<Object> emojiPanel;
  Ref<Object> chatListParent;
  Ref<Object> emojiListParent;
  Ref<Object> chatVipObj;  // the hint that only VIP players can send phrases to the others at the table
  Ref<Object> bubbles;

  // Fills the sheet with the ready phrases that make sense in this game.
  void CreateChatList(const OnlineGameModeInfo& map);
  void SetEmojiUI(bool canTalk);
  void OnClickEmoji();

  // Called when the player has chosen a ready phrase: sends it to everybody at the table.
  void ShowTextEmoji(int phrase);
  void ShowEmoji(int emoji);

  static Picture PictureOf(int emoji);

  void Awake() override;
  // Forgets what was said at the table that the player leaves, so that these words don't return at the next one.
  void OnDisable() override {
    if (bubbles) bubbles->DestroyChildren();
  }
  static void Describe(Type& type);

 private:
  // Shows that somebody has said this phrase. Phrases that this game doesn't know, or that come from players without a
  // seat, aren't shown.
  void ShowTextReaction(int phrase, const std::string& playerId);
  void ShowEmojiReaction(int emoji, const std::string& playerId);
  // Shows a speech bubble or an emoji, built from this template, at a player's seat for a moment. Returns null if the
  // player has no seat.
  Object* PutAtSeat(const std::string& templateName, const std::string& playerId);

  // the speech bubble or emoji that each player has sent last, by the player's id
  std::map<std::string, Ref<Object>> lastWords_;
};

}  // namespace veloria
