/*
 * Keeps a copy of the block list in a static field, which Init replaces with the back end's
 * answer. Blocking or unblocking a player doesn't edit that copy: it sends the change and, once
 * that has succeeded, runs Init again. Questions about the player's own blocks are answered from
 * the copy, while the opposite question goes to the back end each time.
 */
#include "services/backend/BlockClientsManager.h"

#include "base/Log.h"

namespace veloria {

void BlockClientsManager::Init() {
  Social::GetBlockedClientsAction([](const Post::Respond& reply) {
    log::Guard("Block list", [&] {
      // If the reply can't be read as a block list, the previous list stays in use.
      if (auto list = models::FromJson<models::BlockedClients>(reply.data)) blockedClients_ = std::move(*list);
    });
  });
}

void BlockClientsManager::BlockThisClient(BlockClientAction blockAction, const std::string& clientId,
                                          Post::Callback onComplete, Post::Callback onError) {
  if (clientId.empty()) {
    if (onError) onError({});
    return;
  }
  Social::BlockAction(
      blockAction, clientId,
      [onComplete = std::move(onComplete)](const Post::Respond& reply) {
        Init();
        if (onComplete) onComplete(reply);
      },
      onError);
}

bool BlockClientsManager::IsThisClientBlockedByMe(const std::string& clientId) {
  return !clientId.empty() && std::ranges::any_of(blockedClients_.blockedClientData, [&](const auto& blocked) {
    return blocked.blockedClientId == clientId;
  });
}

void BlockClientsManager::CheckThisClientBlockedMe(const std::string& clientId, std::function<void(bool)> onComplete,
                                                   Post::Callback onError) {
  if (clientId.empty()) {
    if (onError) onError({});
    return;
  }
  Social::CheckClientBlockAction(
      clientId,
      [onComplete = std::move(onComplete)](const Post::Respond& reply) {
        const auto answer = models::FromJson<models::CheckBlockResponse>(reply.data);
        // An answer that can't be read counts as "not blocked", and still reaches `onComplete`,
        // not `onError`.
        if (onComplete) onComplete(answer && answer->isBlocked);
      },
      onError);
}

}  // namespace veloria
