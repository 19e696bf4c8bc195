#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

// What people say at the table: the sheet with emojis and ready phrases, and how they appear at the seats.
class TableTalk : public Component {
 public:
  Ref<Object> emojiBtn;
  Ref<Object> emojiPanel;
  Ref<Object> chatListParent;
  Ref<Object> emojiListParent;
  Ref<Object> chatVipObj;  // phrases are for VIP holders
  Ref<Object> bubbles;

  // The phrases that make sense in this game.
  void CreateChatList(const OnlineGameModeInfo& map);
  void SetEmojiUI(bool canTalk);
  void OnClickEmoji();

  // The player says it.
  void ShowTextEmoji(int phrase);
  void ShowEmoji(int emoji);

  static Picture PictureOf(int emoji);

  void Awake() override;
  static void Describe(Type& type);

 private:
  // Somebody has said it. What nobody knows, or comes from elsewhere, isn't shown.
  void ShowTextReaction(int phrase, const std::string& playerId);
  void ShowEmojiReaction(int emoji, const std::string& playerId);
  // A copy of a template at somebody's seat, which leaves by itself; null when he has none.
  Object* PutAtSeat(const std::string& templateName, const std::string& playerId);

  std::map<std::string, Ref<Object>> lastWords_;  // by player
};

}  // namespace veloria
