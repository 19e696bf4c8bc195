/*
 * Ties a window for one friend to the shared Chat component. Open joins the chat service, shows
 * the friend's name and badge, and gives the input the player's id; ShowHistory and Receive pass
 * messages on as private ones.
 */
#include "social/friends/FriendChat.h"

#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "chat/Parts.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(FriendChat)

void FriendChat::Describe(Type& type) { VELORIA_FIELDS(FriendChat, chat, chatNameTxt, chatBadge); }

void FriendChat::Open(const std::string& playerId, const std::string& playerName, VerificationType badge,
                      bool isOther) {
  ChatManager::instance->JoinChat(true);
  ChatManager::instance->AskRights();
  chatNameTxt->text = playerName;
  chat::ShowBadge(chatBadge, badge);
  chat->input->chatPlayerId = playerId;
  // The window is reused, so another friend's messages and unfinished text must go, while
  // reopening the same chat keeps them.
  if (isOther) {
    chat->GetObject().FindBelow<ChatList>()->Clear();
    chat->input->Clear();
  }
  UIManager::instance->ShowOver(GetObject());
}

void FriendChat::Close() {
  if (GetObject().IsActive()) UIManager::instance->ClosePanel(GetObject());
}

void FriendChat::ShowHistory(const std::vector<chat::PrivateMessage>& messages) {
  chat->ReceiveHistory(GlobalChatType::Private, {messages.begin(), messages.end()});
}

void FriendChat::Receive(const chat::PrivateMessage& message) {
  chat->ReceiveMsg(GlobalChatType::Private, MessageData(message));
}

}  // namespace veloria
