#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Routine.h"
#include "rewards/RewardLook.h"
#include "ui/WindowTurn.h"

namespace veloria {

// Rewards that the player was given, but hasn't seen yet. Their window waits in the line of all windows that open by
// themselves, if necessary until after the next start.
//
//   const UnseenRewards steps("unseen step", {.show = [](UnseenRewards::List given, Words title) { return ...; }});
//   steps.Keep(Rewards::Give(...), title);
class UnseenRewards {
 public:
  using List = std::vector<GiftPanelReward>;

  struct Way {
    // Shows the rewards. The routine ends when the player has closed the window.
    std::function<Routine(List rewards, Words title)> show;
    // The rank of the rewards' window in the queue of waiting windows; after a restart of the game it has the rank of a
    // gift.
    WindowTurn::Rank rank = WindowTurn::Rank::Gift;
    std::function<bool(const WindowTurn& turn)> isReadable = &WindowTurn::HasCome;
  };

  UnseenRewards(std::string kind, Way way);
  // Stores rewards until the player has seen them. `onShow` is called when they are shown, but not after a restart of
  // the game.
  void Keep(const List& rewards, const Words& title, std::function<void()> onShow = {}) const;

 private:
  const std::string kind_;
};

}  // namespace veloria
