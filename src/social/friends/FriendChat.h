#pragma once

#include "engine/Component.h"
#include "net/realtime/chat/ChatMessages.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

class Chat;
class Image;
class Text;

// The window in which the player and one friend chat. FriendsManager passes it the messages of this chat.
class FriendChat : public Component {
 public:
  Ref<Chat> chat;
  Ref<Text> chatNameTxt;
  Ref<Image> chatBadge;

  void Open(const std::string& playerId, const std::string& playerName, VerificationType badge, bool isOther);
  void Close();
  void ShowHistory(const std::vector<chat::PrivateMessage>& messages);
  void Receive(const chat::PrivateMessage& message);
  static void Describe(Type& type);
};

}  // namespace veloria
