#pragma once

#include <functional>

#include "models/json/DateTime.h"
#include "models/json/Model.h"

namespace veloria::models {

struct FriendPrivateMessageData {
  Text messageId = nullptr;
  Text message = nullptr;
  Dictionary<std::string, Text> properties = nullptr;
  DateTime createdAt;

  static const Members members;
};

// The last private message with each friend, by the friend's client id, so that the friends list can show them at once
// and tell which are new. Nothing here throws: a failure is logged and leaves the cache as it is.
struct FriendPrivateMessages {
  Dictionary<std::string, FriendPrivateMessageData> messagesData;

  // Stores the cache's text, in the preference "friends_last_message".
  std::function<void(const std::string& json)> store;

  void SetMessage(const std::string& clientId, FriendPrivateMessageData message);
  void RemoveLastMessageCache(const std::string& clientId, bool updateCache);
  // Stores the cache.
  void UpdateLastMessageCache() const;
  // Takes over a stored text; an empty one changes nothing.
  void LoadToPrivateMessage(std::string_view stored);
  bool IsNewMessage(const Text& clientId, std::string_view messageId) const;

  // Gives each friend of a list, a record with `clientId` and `lastMessageData`, its message.
  template <typename Friends>
  void ApplyPrivateMessage(Friends& friends) const {
    for (auto& person : friends) {
      const auto found = messagesData.find(person.clientId);
      if (found != messagesData.end()) person.lastMessageData = found->second;
    }
  }

  static const Members members;
};

}  // namespace veloria::models
