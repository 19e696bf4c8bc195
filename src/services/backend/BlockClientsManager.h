#pragma once

#include <functional>
#include <string>

#include "models/backend/Replies.h"
#include "services/backend/Social.h"

namespace veloria {

// Whom the player has blocked, as the back end last told it.
class BlockClientsManager {
 public:
  // Asks for the list.
  static void Init();
  // Blocks a player or lets him in again. `onComplete` doesn't wait for the new list.
  static void BlockThisClient(BlockClientAction blockAction, const std::string& clientId,
                              Post::Callback onComplete = {}, Post::Callback onError = {});
  // By the last list; asks nobody.
  static bool IsThisClientBlockedByMe(const std::string& clientId);
  static void CheckThisClientBlockedMe(const std::string& clientId, std::function<void(bool)> onComplete,
                                       Post::Callback onError = {});

 private:
  static inline models::BlockedClients blockedClients_;
};

}  // namespace veloria
