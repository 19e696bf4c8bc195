#pragma once

#include <functional>

namespace veloria {

// Tells players about VIP memberships. They are asked once whether they want to buy one, when they choose a table for
// VIP members, and get some free days at a high level.
class TutorialHelper {
 public:
  // Called when the player has chosen a table. If only VIP members may play there and the player isn't one, they are
  // asked once whether they want to buy a membership. `onDone` continues to the game; it isn't called if they want to.
  static void ShowVipInfo(bool hasVip, std::function<void()> onDone);
};

}  // namespace veloria
