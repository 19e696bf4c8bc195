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

// Stores the last private message with each friend on the device. So the list of friends can show the messages at once,
// and mark the new ones. The functions never throw: if something fails, this is logged and the stored messages stay as
// they are.
struct FriendPrivateMessages {
  Dictionary<std::string, FriendPrivateMessageData> messagesData;

  // The function that writes the friends' last messages into the preference "friends_last_message".
  std::function<void(const std::string& json)> store;

  void SetMessage(const std::string& clientId, FriendPrivateMessageData message);
  void RemoveLastMessageCache(const std::string& clientId, bool updateCache);
  // Writes the friends' last messages into the preference.
  void UpdateLastMessageCache() const;
  // Reads the friends' last messages from a stored text. An empty text changes nothing.
  void LoadToPrivateMessage(std::string_view stored);
  bool IsNewMessage(const Text& clientId, std::string_view messageId) const;

  // Fills in the last private message of each friend in a list. The list may hold any type of record with the fields
  // `clientId` and `lastMessageData`.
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
