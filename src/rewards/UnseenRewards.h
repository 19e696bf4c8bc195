#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Routine.h"
#include "rewards/RewardLook.h"
#include "ui/WindowTurn.h"

namespace veloria {

// What the player was given, but has yet to see: it stands in the line of all that opens by itself, if need be until
// after the next start.
//
//   const UnseenRewards steps("unseen step", {.show = [](UnseenRewards::List given, Words title) { return ...; }});
//   steps.Keep(Rewards::Give(...), title);
class UnseenRewards {
 public:
  using List = std::vector<GiftPanelReward>;

  struct Way {
    // Until he has closed it.
    std::function<Routine(List rewards, Words title)> show;
    WindowTurn::Rank rank = WindowTurn::Rank::Gift;  // in the run in which he gets it
    std::function<bool(const WindowTurn& turn)> isReadable = &WindowTurn::HasCome;
  };

  UnseenRewards(std::string kind, Way way);
  // `onShow` isn't called any more after another start.
  void Keep(const List& rewards, const Words& title, std::function<void()> onShow = {}) const;

 private:
  const std::string kind_;
};

}  // namespace veloria
