#pragma once

#include <functional>

namespace veloria {

// Tells players of VIP: once when they come to one of its maps, and with a few days as a gift at a high level.
class TutorialHelper {
 public:
  // The way to a map: a player without the VIP that it asks for is offered it once. `onDone` goes on to the map, unless
  // he wants to see what VIP is.
  static void ShowVipInfo(bool hasVip, std::function<void()> onDone);
};

}  // namespace veloria
