#pragma once

#include <optional>
#include <string>
#include <vector>

#include "rewards/RewardLook.h"
#include "settings/Challenge.h"

namespace veloria {

// Gives the player any reward that a configuration can name. When a call returns, everything belongs to the player. The
// counters on the screen follow a little later.
class Rewards {
 public:
  // Where a reward comes from, in the words of analytics and of the player's record.
  struct Source {
    const char* type;
    const char* id;
    const char* resource = "Reward";
  };

  // Gives a reward. The result is false if nothing was given, because the kind is unknown, the value can't be read, or
  // the player already has VIP+ and gets plain VIP. Rewards that only another part of the game can give are passed to
  // KeptRewards.
  static bool Give(const GiftPanelReward& reward, const Source& source);
  // Gives several rewards, independently of each other. The result lists what was given, to be shown.
  static std::vector<GiftPanelReward> Give(const std::vector<GiftPanelReward>& rewards, const Source& source);
  // Gives the rewards of a step in the configuration.
  static std::vector<GiftPanelReward> Give(const std::optional<std::vector<Challenge::Item>>& rewards,
                                           const Source& source);
  // The reward as it is shown once it was given, with the coins that VIP adds.
  static GiftPanelReward WithVip(GiftPanelReward reward);
  // Gives a souvenir. `giver` is a player, or the thing from which the souvenir comes.
  static void GiveSouvenir(const std::string& giver, int id, bool isAnonymous);
  // Reads the rewards of a step in the configuration. Unknown ones are left out.
  static std::vector<GiftPanelReward> Read(const std::optional<std::vector<Challenge::Item>>& rewards);
};

}  // namespace veloria
