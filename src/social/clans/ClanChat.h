#pragma once

#include "clans/Clans.h"
#include "realtime/chat/RevavIzodaroChat.h"

namespace veloria {

class Chat;

// A clan's channel, in a window over its page. It follows the player's clan, and is empty and closed without one; a
// moderator of the game may also read others.
class ClanChat : public RevavIzodaroChatSceneletCallbacks {
 public:
  Ref<Chat> chat;

  // To the service that brings what is said.
  static void Join();
  // The player has left his clan.
  static void Leave();
  // A moderator reads at once what is said in the clan that he taps on.
  static void Moderate(const Clan& clan);
  static void Open(const Clan& clan);

  void Awake() override;
  void OnUnsubscribeReceived(const std::vector<std::string>& channels) override;
  static void Describe(Type& type);

 private:
  // Binds the window to the player's own clan.
  void InitChat();
  void Follow(const std::string& channel);

  bool isGuest_ = false;  // reads another clan's channel
};

}  // namespace veloria
