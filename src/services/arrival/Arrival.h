#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "base/Words.h"
#include "services/arrival/AppConfig.h"
#include "services/backend/Post.h"

namespace veloria {

// Connects the game with the services: it gets their addresses, the configuration, and an account. The start goes
// through these stages one by one, with notices in between. If the network fails, the running game does the rest later.
class Arrival {
 public:
  // --- The stages ---
  // Begins a start of the game: removes the stored server addresses, and forgets the earlier configuration.
  static void Begin();
  static void TakeConfiguration(const std::string& reply);
  // Uses the configuration that the last start has stored, if there is one, because the services can't be reached.
  static void UseStoredConfiguration();
  // What the configuration means for this version of the game; null if there is no configuration.
  static const ConfigRules* Rules() { return rules_.get(); }
  static void SignIn(std::function<void()> onDone, Post::Callback onError, std::function<void()> onRestored = {});
  // Remembers who has invited this player, if the link tells it and the player is new enough.
  static void TakeInvitation(const std::string& link);
  // Tells why nobody may play on this device, as far as it is known, or as `error` tells after a failed sign-in. Gives
  // nothing if playing is allowed.
  static std::optional<Words> FindBan(const Post::Respond& error = {});

  // --- Later ---
  static bool IsComplete() { return hasConfiguration_ && hasAccount_ && !isOutdated_; }
  // Marks the configuration and the other answers of the services as outdated, so that `Complete` asks for new ones.
  // Until they come, the old ones are used.
  static void Outdate() { isOutdated_ = true; }
  // Requests everything from the services that is missing or outdated, and then repeats all requests of the start-up.
  // If nothing is missing, `onDone` is called at once. If the game or this version is closed, this ends with an error,
  // and the next start tells why. After a ban or a restored account the game restarts, and neither function is called.
  static void Complete(std::function<void()> onDone = {}, std::function<void()> onError = {});

 private:
  struct Rest;

  static void Use(const std::string& configuration);

  static inline std::unique_ptr<ConfigRules> rules_;
  // Which stages of the start are done. They count as done in scenes that are opened without the start, because those
  // need no services.
  static inline bool hasConfiguration_ = true;
  static inline bool hasAccount_ = true;
  static inline bool isOutdated_ = false;
};

}  // namespace veloria
