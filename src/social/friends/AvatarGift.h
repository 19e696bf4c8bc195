#pragma once

#include <string>

#include "engine/ui/Event.h"

namespace veloria {

struct Friend;

// An avatar that is offered for tickets in a letter of the inbox. The player can also give it to a friend.
struct AvatarOffer {
  int messageId = -1;
  int price = 0;
  std::string gift;  // the gift code by which the friend gets the avatar
};

class AvatarGift {
 public:
  // The avatar that is offered in the open letter of the inbox.
  static inline AvatarOffer offered;
  // Called when an avatar was given to a friend, with the id of the letter that has offered the avatar.
  static inline Event<int> sent;

  // Whether the player has paid for the avatar in this letter, but the friend hasn't received it yet.
  static bool IsOnItsWay(int messageId);
  // Asks the player to confirm, gives the avatar to the friend, and takes the tickets when the friend has received it.
  static void SendTo(const Friend& person);
};

}  // namespace veloria
