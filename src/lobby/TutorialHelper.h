#pragma once

#include <functional>

namespace veloria {

// Tells players about VIP memberships: once when they come to a VIP map, and by some free days at a high level.
class TutorialHelper {
 public:
  // Called on the way to a map. If the player lacks the membership that it needs, they are told about it once. `onDone`
  // continues to the map, unless the player wants to read about VIP.
  static void ShowVipInfo(bool hasVip, std::function<void()> onDone);
};

}  // namespace veloria
