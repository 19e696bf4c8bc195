#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// What a message of the inbox is about, which decides what can be done with it.
enum class MessageKind { Gift, Msg, Link, AuctionGift, MemberAccept, Birthday, ProfileGift, Souvenir, SouvenirCity };

struct InboxMessage {
  int id = 0;
  std::string type;
  std::string title;
  std::string msg;
  std::string link;  // an address, a price, or a player, by its kind
  std::string gift;  // a code
  std::string icon;  // the avatar that is offered
  bool seen = false;
  std::string clients;  // "All", or whom it is for
  bool taken = false;   // the gift that came with it

  MessageKind Kind() const;
  // News for this player alone.
  bool IsNew() const { return !seen && clients != "All"; }
  bool IsAnonymous() const;
  // Whether the player has what it brings or offers.
  bool IsTaken() const;
  // The beginning of a long text.
  std::string Preview() const;

  static std::vector<InboxMessage> ReadList(std::string_view json);
};

// The player's letters. The screen listens to `changed`.
class MessageManager : public Component {
 public:
  static inline Ref<MessageManager> instance;

  std::vector<InboxMessage> messages;
  bool isKnown = false;  // false until the services have answered
  Event<> changed;

  void GetMessages();
  // Unseen ones first.
  std::vector<InboxMessage> Sorted() const;
  void SeenMsg(int id);
  // Does what the message is there for.
  void Act(const InboxMessage& message);
  void Open();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void BuyAvatar(const InboxMessage& message);
  void CheckUnSeenMessages();
};

}  // namespace veloria
