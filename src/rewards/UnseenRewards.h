#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "rewards/RewardLook.h"

namespace veloria {

// What the player was given, but has yet to see: it waits for a moment in which he can read it, if need be after the
// next start. Each kind knows when that is, and how it is shown.
//
//   const UnseenRewards steps("unseen step", [] { return ...; }, [](const auto& rewards, const Words& title) { ... });
//   steps.Keep(Rewards::Give(...), title);
class UnseenRewards {
 public:
  using List = std::vector<GiftPanelReward>;

  UnseenRewards(std::string kind, std::function<bool()> isReadable,
                std::function<void(const List& rewards, const Words& title)> show);
  // `onShown` isn't called any more after another start.
  void Keep(const List& rewards, const Words& title, std::function<void()> onShown = {}) const;

 private:
  std::string kind_;
};

}  // namespace veloria
