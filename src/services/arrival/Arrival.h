#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "base/Words.h"
#include "services/arrival/AppConfig.h"
#include "services/backend/Post.h"

namespace veloria {

// The way to the services: their addresses, the configuration, and an account. The start goes it stage by stage, with
// its notices in between. What it doesn't reach, since the network is bad just then, the running game gets later.
class Arrival {
 public:
  // --- The stages ---
  // A new start has nothing yet.
  static void Begin();
  static void TakeConfiguration(const std::string& reply);
  // Without the services the one of the last start holds, if there was any.
  static void UseStoredConfiguration();
  // None without a configuration.
  static const ConfigRules* Rules() { return rules_.get(); }
  static void SignIn(std::function<void()> onDone, Post::Callback onError, std::function<void()> onRestored = {});
  // Notes who invited this player, if the link tells and he is new enough.
  static void TakeInvitation(const std::string& link);
  // Why nobody may play on this device, as far as is known or as a failed sign-in tells.
  static std::optional<Words> FindBan(const Post::Respond& error = {});

  // --- Later ---
  static bool IsComplete() { return hasConfiguration_ && hasAccount_ && !isOutdated_; }
  // The services may say something else by now. Until they do, what they said holds.
  static void Outdate() { isOutdated_ = true; }
  // Gets what is missing or outdated, then asks the services whatever a start asks them. Calls `onDone` at once where
  // nothing is missing. A game or version that is closed gets no further; the next start says why. A ban and a restored
  // account lead to a new start at once, and nobody is called.
  static void Complete(std::function<void()> onDone = {}, std::function<void()> onError = {});

 private:
  struct Rest;

  static void Use(const std::string& configuration);

  static inline std::unique_ptr<ConfigRules> rules_;
  // Scenes that are opened without a start miss nothing.
  static inline bool hasConfiguration_ = true;
  static inline bool hasAccount_ = true;
  static inline bool isOutdated_ = false;
};

}  // namespace veloria
