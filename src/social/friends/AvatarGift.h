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
  // The offer that the inbox shows at the moment.
  static inline AvatarOffer offered;
  // The avatar of this letter was given to a friend.
  static inline Event<int> sent;

  // Whether the avatar of this letter is paid for a friend, but not yet with that friend.
  static bool IsOnItsWay(int messageId);
  // Asks the player, gives the avatar, and takes the tickets when the friend has it.
  static void SendTo(const Friend& person);
};

}  // namespace veloria
