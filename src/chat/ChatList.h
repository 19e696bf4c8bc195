#pragma once

#include "chat/ChatObject.h"
#include "lists/PooledList.h"

namespace veloria {

// The messages of one tab, the oldest first. A reader at the last one is taken along by new ones; a reader of older
// ones stays where he is.
class ChatList : public PooledList<MessageData, ChatObject, &MessageData::messageId> {
 public:
  // Whether it has come before.
  bool Knows(const std::string& messageId) const { return dropped_.contains(messageId) || IndexOf(messageId) >= 0; }
  // Takes a message out for good: the services may tell of it again.
  void Drop(const std::string& messageId);
  // Empties it until it hears what was said before; only then is an empty list silent.
  void Forget();
  // Adds what isn't listed yet, and brings all into the order of time: several channels may come together here, and
  // what was said while the link was lost comes after words that were sent over the new one. What the history of its
  // channel leaves out was removed meanwhile.
  void AddHistory(std::vector<MessageData> messages);
  // Puts the moderator's notice in the place of a message, also where others quote it. False when it isn't here.
  bool MarkRemoved(const std::string& messageId);
  // Adds what was said just now; it comes in with a movement when it is seen.
  void Say(MessageData message);
  // Brings a message into view and lights it up.
  void GoTo(const std::string& messageId);

  void Awake() override;
  static void Describe(Type& type) { ListController::Describe(type); }

 protected:
  void Show(ChatObject& view, const MessageData& item) override;
  const Ref<ChatObject>& TemplateFor(const MessageData& item) const override;

 private:
  Chat& Window() const;

  std::string said_;  // the last one that came, until it is seen
  std::set<std::string> dropped_;
};

}  // namespace veloria
