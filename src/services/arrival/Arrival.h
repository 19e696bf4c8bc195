#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "base/Words.h"
#include "services/arrival/AppConfig.h"
#include "services/backend/Post.h"

namespace veloria {

// Connects the game with its servers: it gets their addresses, then the app configuration, and then signs the player
// in. The start-up screen calls these steps one by one. If one of them fails for lack of a network, `Complete` repeats
// it while the game is running.
class Arrival {
 public:
  // --- The stages ---
  // Begins a start of the game: removes the stored server addresses, and forgets the earlier configuration.
  static void Begin();
  static void TakeConfiguration(const std::string& reply);
  // Uses the app configuration that is stored on the device since the last start, if there is one, because the servers
  // can't be reached.
  static void UseStoredConfiguration();
  // Tells what the app configuration allows this version of the game. Null if there is no configuration.
  static const ConfigRules* Rules() { return rules_.get(); }
  static void SignIn(std::function<void()> onDone, Post::Callback onError, std::function<void()> onRestored = {});
  // If the game was opened by a link with an invitation, remembers which player has sent it. Only players with a low
  // level can be invited.
  static void TakeInvitation(const std::string& link);
  // The reason for which the player is banned from the whole game, or nothing if they aren't. It is taken from `error`,
  // the answer to a failed sign-in, or from what the device has stored about the ban.
  static std::optional<Words> FindBan(const Post::Respond& error = {});

  // --- Later ---
  static bool IsComplete() { return hasConfiguration_ && hasAccount_ && !isOutdated_; }
  // Marks everything that the servers have sent as outdated, so that `Complete` requests it again. Until the new
  // answers come, the old ones are used.
  static void Invalidate() { isOutdated_ = true; }
  // Repeats the steps of the start-up that have failed or whose answers are outdated. Then calls `onDone` if the game
  // has a configuration and an account, and otherwise `onError`. If the player is banned, or gets back an earlier
  // account, the game restarts and calls neither function.
  static void Complete(std::function<void()> onDone = {}, std::function<void()> onError = {});

 private:
  struct Rest;

  static void Use(const std::string& configuration);

  static inline std::unique_ptr<ConfigRules> rules_;
  // `hasConfiguration_` and `hasAccount_` tell which steps of the game's start-up are done. They are true at first,
  // because scenes that are opened without the start-up need no servers.
  static inline bool hasConfiguration_ = true;
  static inline bool hasAccount_ = true;
  static inline bool isOutdated_ = false;
};

}  // namespace veloria
