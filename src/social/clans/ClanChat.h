#pragma once

#include "net/realtime/chat/RevavIzodaroChat.h"
#include "player/clans/Clans.h"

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
  // Called when somebody calls the clan to a table or a talk room in this chat. Marks the keys that lead here until the
  // player opens the chat, but only for some minutes.
  static void HearCall();
  // Whether there are such calls that the player hasn't seen yet.
  static bool IsCalled() { return calls_ > 0; }

  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUnsubscribeReceived(const std::vector<std::string>& channels) override;
  static void Describe(Type& type);

 private:
  // Connects the chat window to the channel of the player's own clan.
  void InitChat();
  void Follow(const std::string& channel);
  static void ShowCalls(int count);

  static inline bool isSeen_ = false;  // whether the chat is open
  static inline int calls_ = 0;        // how many calls the player hasn't seen yet
  bool isGuest_ = false;               // whether a moderator is reading the chat of another clan
};

}  // namespace veloria
