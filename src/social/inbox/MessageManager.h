#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// The kinds of letters in the inbox; the kind decides what can be done with a letter.
enum class MessageKind { Gift, Msg, Link, AuctionGift, MemberAccept, Birthday, ProfileGift, Souvenir, SouvenirCity };

struct InboxMessage {
  int id = 0;
  std::string type;
  std::string title;
  std::string msg;
  std::string link;  // a web address, a price or a player's id, depending on the kind of letter
  std::string gift;  // the gift code that comes with the letter
  std::string icon;  // the avatar that the letter offers
  bool seen = false;
  std::string clients;  // the ids of the players who get the letter, or "All"
  bool taken = false;   // whether the gift that came with the letter was taken

  MessageKind Kind() const;
  // Whether the letter is unread and was sent to this player only.
  bool IsNew() const { return !seen && clients != "All"; }
  bool IsAnonymous() const;
  // Whether the player already has what the letter gives or offers.
  bool IsTaken() const;
  // The beginning of the letter's text, as the list shows it.
  std::string Preview() const;

  static std::vector<InboxMessage> ReadList(std::string_view json);
};

// The letters in the player's inbox. The inbox's screen listens to `changed`.
class MessageManager : public Component {
 public:
  static inline Ref<MessageManager> instance;

  std::vector<InboxMessage> messages;
  bool isKnown = false;  // whether the letters have been loaded from the services
  Event<> changed;

  void GetMessages();
  // All letters, the unread ones first.
  std::vector<InboxMessage> Sorted() const;
  void SeenMsg(int id);
  // Called when the player taps the button of a letter: takes the letter's gift, or opens its link.
  void Act(const InboxMessage& message);
  void Open();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void BuyAvatar(const InboxMessage& message);
  void CheckUnSeenMessages();
};

}  // namespace veloria
