/*
 * Keeps one last message per client id in a dictionary, which is saved as JSON through the `store`
 * function and read back later. `SetMessage` changes only the memory, so its caller has to run
 * `UpdateLastMessageCache` to save the change.
 */
#include "models/offline/FriendPrivateMessages.h"

#include "base/Log.h"
#include "models/json/Members.h"

namespace veloria::models {

namespace {

void Warn(std::string_view operation, std::string_view error) {
  log::Warning(std::string(operation) + " Err: " + std::string(error));
}

}  // namespace

void FriendPrivateMessages::SetMessage(const std::string& clientId, FriendPrivateMessageData message) {
  messagesData.insert_or_assign(clientId, std::move(message));
}

void FriendPrivateMessages::RemoveLastMessageCache(const std::string& clientId, bool updateCache) {
  messagesData.erase(clientId);
  if (updateCache) UpdateLastMessageCache();
}

void FriendPrivateMessages::UpdateLastMessageCache() const {
  try {
    // If `store` was never set, calling it throws std::bad_function_call, which ends as a warning
    // like other failures.
    store(ToString(*this));
  } catch (const std::exception& error) {
    Warn("UpdateLastMessageCache", error.what());
  }
}

void FriendPrivateMessages::LoadToPrivateMessage(std::string_view stored) {
  if (stored.empty()) return;
  try {
    // The text is first read into a separate object, so a failure can't leave half of the messages
    // replaced. Only the messages are moved over, because `store` isn't part of the JSON.
    if (auto cache = FromJson<FriendPrivateMessages>(stored)) messagesData = std::move(cache->messagesData);
  } catch (const std::exception& error) {
    Warn("LoadToPrivateMessage", error.what());
  }
}

bool FriendPrivateMessages::IsNewMessage(const Text& clientId, std::string_view messageId) const {
  if (clientId.IsNull()) {
    Warn("IsNewMessage", "no client id");
    return false;
  }
  const auto found = messagesData.find(clientId);
  // Ids are compared only for being equal, so an older message with another id counts as new too.
  return found == messagesData.end() || found->second.messageId != messageId;
}

const Members FriendPrivateMessageData::members = MembersOf<FriendPrivateMessageData>({
    {"0", &FriendPrivateMessageData::messageId},
    {"1", &FriendPrivateMessageData::message},
    {"2", &FriendPrivateMessageData::properties},
    {"3", &FriendPrivateMessageData::createdAt},
});

const Members FriendPrivateMessages::members = MembersOf<FriendPrivateMessages>({
    {"0", &FriendPrivateMessages::messagesData},
});

}  // namespace veloria::models
