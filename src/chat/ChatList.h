#pragma once

#include "chat/ChatObject.h"
#include "ui/lists/PooledList.h"

namespace veloria {

// The list of messages in one tab of a chat, the oldest first. When a new message arrives, the list scrolls down to it,
// unless the player is reading older messages.
class ChatList : public PooledList<MessageData, ChatObject, &MessageData::messageId> {
 public:
  // Whether this chat list contains a message, or did so before the message was removed.
  bool Knows(const std::string& messageId) const { return dropped_.contains(messageId) || IndexOf(messageId) >= 0; }
  // Removes a message from the chat list. If the server sends the message again, it is ignored.
  void Drop(const std::string& messageId);
  // Empties the chat list. The note "nobody has written yet" isn't shown at once, but only when the server has answered
  // that the channel has no old messages.
  void Clear();
  // Adds old messages from the server to the chat list, and sorts the list by time. A message of the same channel that
  // is newer than the oldest of these, but isn't among them, was removed meanwhile, so it disappears here, too.
  void AddHistory(std::vector<MessageData> messages);
  // Replaces the text of a message that a moderator has removed by a notice, also where other messages quote it.
  // Returns false if the chat list doesn't contain the message.
  bool MarkRemoved(const std::string& messageId);
  // Adds a message that has just been sent; its arrival is animated when the player sees it.
  void AddSent(MessageData message);
  // Scrolls the chat list to a message and highlights it.
  void GoTo(const std::string& messageId);

  void Awake() override;
  static void Describe(Type& type) { ListController::Describe(type); }

 protected:
  void Show(ChatObject& view, const MessageData& item) override;
  const Ref<ChatObject>& TemplateFor(const MessageData& item) const override;

 private:
  Chat& Window() const;

  std::string said_;  // the id of the newest chat message if its animation hasn't been played yet; otherwise empty
  std::set<std::string> dropped_;
};

}  // namespace veloria
