#pragma once

#include <string>

#include "engine/ui/Event.h"

namespace veloria {

struct Friend;

// An avatar that a message of the inbox offers for tickets, and which can be given to a friend.
struct AvatarOffer {
  int messageId = -1;
  int price = 0;
  std::string gift;  // its code
};

class AvatarGift {
 public:
  // What the inbox shows at the moment.
  static inline AvatarOffer offered;
  // What this letter offered is a friend's now.
  static inline Event<int> sent;

  // Whether it is paid for a friend, and the link has yet to bring it.
  static bool IsOnItsWay(int messageId);
  // Asks the player, gives it, and takes the tickets when the friend has it.
  static void SendTo(const Friend& person);
};

}  // namespace veloria
