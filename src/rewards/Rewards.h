#pragma once

#include <optional>
#include <string>
#include <vector>

#include "rewards/RewardLook.h"
#include "settings/Challenge.h"

namespace veloria {

// Gives what configurations name as rewards, whatever it is. Everything is the player's when the call returns; what
// counters show follows.
class Rewards {
 public:
  // Where it comes from, as analytics and the player's own record have it.
  struct Source {
    const char* type;
    const char* id;
    const char* resource = "Reward";
  };

  // False when nothing was given: an unknown kind, an unreadable value, plain VIP for a holder of VIP+. What only
  // another part of the game can give goes to KeptRewards.
  static bool Give(const GiftPanelReward& reward, const Source& source);
  // All of them, each by itself; returns what was given, to be shown.
  static std::vector<GiftPanelReward> Give(const std::vector<GiftPanelReward>& rewards, const Source& source);
  // Those of a step.
  static std::vector<GiftPanelReward> Give(const std::optional<std::vector<Challenge::Item>>& rewards,
                                           const Source& source);
  // As it is shown once it was given: with what VIP adds to coins.
  static GiftPanelReward WithVip(GiftPanelReward reward);
  // `giver` is a player, or what it comes from.
  static void GiveSouvenir(const std::string& giver, int id, bool isAnonymous);
  // The rewards of a step as far as they are known.
  static std::vector<GiftPanelReward> Read(const std::optional<std::vector<Challenge::Item>>& rewards);
};

}  // namespace veloria
