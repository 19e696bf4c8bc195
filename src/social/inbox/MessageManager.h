#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// The kinds of messages in the inbox. The kind decides what the button of a message does.
enum class MessageKind { Gift, Msg, Link, AuctionGift, MemberAccept, Birthday, ProfileGift, Souvenir, SouvenirCity };

struct InboxMessage {
  int id = 0;
  std::string type;
  std::string title;
  std::string msg;
  // What the message's button needs: a web address, a price or the id of a player, depending on the kind of message.
  std::string link;
  std::string gift;  // the code of the gift that comes with this inbox message; may be empty
  std::string icon;  // the id of the avatar that this inbox message offers
  bool seen = false;
  std::string clients;  // the ids of the players who get this inbox message, or "All"
  bool taken = false;   // whether the player has already taken the gift that came with this inbox message

  MessageKind Kind() const;
  // Whether the player hasn't read the message or hasn't taken its gift yet. Messages to all players don't count as
  // new.
  bool IsNew() const { return clients != "All" && (!seen || HasOpenGift()); }
  // Whether the player can still take a gift for which they needn't pay.
  bool HasOpenGift() const { return !gift.empty() && !taken && Kind() != MessageKind::AuctionGift; }
  bool IsAnonymous() const;
  // Whether the player already has the gift or the avatar from this message.
  bool IsTaken() const;
  // The beginning of the message's text, as the list of messages shows it.
  std::string Preview() const;

  static std::vector<InboxMessage> ReadList(std::string_view json);
};

// Loads the messages in the player's inbox. `changed` is raised when they have changed.
class MessageManager : public Component {
 public:
  static inline Ref<MessageManager> instance;

  std::vector<InboxMessage> messages;
  bool isKnown = false;  // whether the inbox messages have been loaded from the server
  Event<> changed;

  void GetMessages();
  // All messages in the player's inbox, the unread ones first.
  std::vector<InboxMessage> Sorted() const;
  void SeenMsg(int id);
  // Called when the player taps the button of an inbox message. Does what the message offers, such as taking its gift
  // or opening its link.
  void Act(const InboxMessage& message);
  void Open();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void BuyAvatar(const InboxMessage& message);
  void CheckUnSeenMessages();
};

}  // namespace veloria
