#pragma once

#include <optional>
#include <string>
#include <vector>

#include "rewards/RewardLook.h"
#include "services/settings/Challenge.h"

namespace veloria {

// Gives the player rewards of all kinds that the configuration can name. When a function returns, the player owns the
// reward. The numbers on the screen change a little later.
class Rewards {
 public:
  // Where a reward comes from, as it is reported to analytics and written into the player's record.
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
  // Gives the rewards that the configuration lists, for example for one step of a challenge.
  static std::vector<GiftPanelReward> Give(const std::optional<std::vector<Challenge::Item>>& rewards,
                                           const Source& source);
  // The reward as the player really gets it: VIP players get more coins.
  static GiftPanelReward WithVip(GiftPanelReward reward);
  // Gives the player a souvenir for their city. `giver` is the player from whom it comes, or the name of another
  // source.
  static void GiveSouvenir(const std::string& giver, int id, bool isAnonymous);
  // Reads the rewards that the configuration lists, for example for one step of a challenge. Unknown ones are left out.
  static std::vector<GiftPanelReward> Read(const std::optional<std::vector<Challenge::Item>>& rewards);
};

}  // namespace veloria
