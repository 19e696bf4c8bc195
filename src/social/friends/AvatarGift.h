#pragma once

#include <string>

#include "engine/ui/Event.h"

namespace veloria {

struct Friend;

// An avatar that a letter of the inbox offers for tickets. It can also be given to a friend.
struct AvatarOffer {
  int messageId = -1;
  int price = 0;
  std::string gift;  // the code by which the avatar is given
};

class AvatarGift {
 public:
  // The avatar that the open letter of the inbox offers.
  static inline AvatarOffer offered;
  // Told when an avatar was given to a friend. The argument is the id of the letter that has offered it.
  static inline Event<int> sent;

  // Whether the player has paid for the avatar in this letter, but the friend hasn't got it yet.
  static bool IsOnItsWay(int messageId);
  // Asks the player, gives the avatar, and takes the tickets when the friend has it.
  static void SendTo(const Friend& person);
};

}  // namespace veloria
