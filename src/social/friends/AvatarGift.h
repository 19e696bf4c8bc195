#pragma once

#include <string>

#include "engine/ui/Event.h"

namespace veloria {

struct Friend;

// An avatar that a message in the inbox offers for tickets. The player can buy it for themselves or for a friend.
struct AvatarOffer {
  int messageId = -1;
  int price = 0;
  std::string gift;  // the gift code with which the friend gets the offered avatar from the server
};

class AvatarGift {
 public:
  // The avatar that is offered in the message that the player is reading.
  static inline AvatarOffer offered;
  // Raised when the player has given an avatar to a friend, with the id of the message that has offered the avatar.
  static inline Event<int> sent;

  // Whether the player has paid for the avatar that this inbox message offers, but the friend hasn't received it yet.
  static bool IsOnItsWay(int messageId);
  // Asks the player to confirm the gift, takes the tickets, and sends the avatar to the friend.
  static void SendTo(const Friend& person);
};

}  // namespace veloria
