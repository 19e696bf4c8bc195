#pragma once

#include "chat/ChatObject.h"
#include "lists/PooledList.h"

namespace veloria {

// The messages of one tab, the oldest first. When a new message comes, the list scrolls along if the last one was in
// view; players who read older messages stay where they are.
class ChatList : public PooledList<MessageData, ChatObject, &MessageData::messageId> {
 public:
  // Whether the list has ever contained this message, even if it was removed since.
  bool Knows(const std::string& messageId) const { return dropped_.contains(messageId) || IndexOf(messageId) >= 0; }
  // Removes a message, and keeps it removed even if the services send it again.
  void Drop(const std::string& messageId);
  // Empties the list until the channel's history has come. Only then does an empty list tell the player that nobody has
  // written.
  void Forget();
  // Adds messages that aren't listed yet, and orders all by time: several channels may come together here, and messages
  // from the time of a lost link come after those that were sent over the new one. Messages that the history of their
  // channel leaves out were removed meanwhile.
  void AddHistory(std::vector<MessageData> messages);
  // Puts the moderator's notice in the place of a message, also where others quote it. False when the list doesn't have
  // the message.
  bool MarkRemoved(const std::string& messageId);
  // Adds a message that has just been sent; its arrival is animated when the player sees it.
  void Say(MessageData message);
  // Scrolls to a message and lights it up.
  void GoTo(const std::string& messageId);

  void Awake() override;
  static void Describe(Type& type) { ListController::Describe(type); }

 protected:
  void Show(ChatObject& view, const MessageData& item) override;
  const Ref<ChatObject>& TemplateFor(const MessageData& item) const override;

 private:
  Chat& Window() const;

  std::string said_;  // the id of the message that has come last, until the player sees it
  std::set<std::string> dropped_;
};

}  // namespace veloria
