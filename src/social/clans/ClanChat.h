#pragma once

#include "clans/Clans.h"
#include "realtime/chat/RevavIzodaroChat.h"

namespace veloria {

class Chat;

// The chat of a clan, in a window over the clan's page. It shows the chat of the player's own clan, and is closed if
// they have none; a moderator of the game may also read the chats of other clans.
class ClanChat : public RevavIzodaroChatSceneletCallbacks {
 public:
  Ref<Chat> chat;

  // Subscribes to the chat of the player's clan.
  static void Join();
  // Unsubscribes from the clan's chat. Called when the player has left their clan.
  static void Leave();
  // Opens the chat of any clan for a moderator of the game.
  static void Moderate(const Clan& clan);
  static void Open(const Clan& clan);

  void Awake() override;
  void OnUnsubscribeReceived(const std::vector<std::string>& channels) override;
  static void Describe(Type& type);

 private:
  // Connects the chat window to the channel of the player's own clan.
  void InitChat();
  void Follow(const std::string& channel);

  bool isGuest_ = false;  // whether a moderator is reading the chat of another clan
};

}  // namespace veloria
