#pragma once

#include <functional>
#include <string>

#include "models/backend/Replies.h"
#include "services/backend/Social.h"

namespace veloria {

// Knows which players this player has blocked, as the back end has last told it.
class BlockClientsManager {
 public:
  // Asks the back end for the list of blocked players.
  static void Init();
  // Blocks a player, or unblocks them. `onComplete` is called before the updated list of blocked players has come.
  static void BlockThisClient(BlockClientAction blockAction, const std::string& clientId,
                              Post::Callback onComplete = {}, Post::Callback onError = {});
  // Whether this player has blocked another one, according to the list that was loaded last. Sends no request.
  static bool IsThisClientBlockedByMe(const std::string& clientId);
  static void CheckThisClientBlockedMe(const std::string& clientId, std::function<void(bool)> onComplete,
                                       Post::Callback onError = {});

 private:
  static inline models::BlockedClients blockedClients_;
};

}  // namespace veloria
