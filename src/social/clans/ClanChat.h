#pragma once

#include "clans/Clans.h"
#include "engine/Component.h"

namespace veloria {

class Chat;

// The clan's own channel, in a window over its page. It follows the player's clan, and is empty and closed without one.
class ClanChat : public Component {
 public:
  Ref<Chat> chat;

  // To the service that brings what is said.
  static void Join();
  // The player has left his clan.
  static void Leave();
  // A moderator of the game reads the clan that he taps on.
  static void Moderate(const Clan& clan);
  static void Open();

  void Awake() override;
  static void Describe(Type& type);

 private:
  // Binds the window to the own clan.
  void InitChat();
  void Follow(const std::string& channel);
};

}  // namespace veloria
