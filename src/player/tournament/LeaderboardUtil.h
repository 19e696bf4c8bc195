#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "models/backend/GiftRewardType.h"

namespace veloria {

class Json;
using models::GiftRewardType;

struct LeaderBoardMetaData {
  std::string key;
  std::string value;
};

struct LeaderboardCustomReward {
  GiftRewardType rewardType = GiftRewardType::none;
  std::string rewardValue;
};

// Reads the additional values in the server's reply about a leaderboard, such as the rewards. Gives nothing for a value
// that is missing or can't be read; a value that can't be read is also logged.
class LeaderboardUtil {
 public:
  using MetaData = std::vector<LeaderBoardMetaData>;
  static std::optional<std::string> TryGetMetaDataItemValue(const MetaData& metaData, std::string_view itemKey);
  static std::optional<int> TryGetMetaItemIntValue(const MetaData& metaData, std::string_view itemKey);
  static std::optional<double> TryGetMetaItemDoubleValue(const MetaData& metaData, std::string_view itemKey);

  // Reads from the server's reply which reward each rank of the leaderboard gets, beginning with the first rank. A
  // reward of an unknown kind is left empty. Throws Error if the reply has no list of rewards.
  static std::vector<std::optional<LeaderboardCustomReward>> GetLeaderBoardCustomRewards(const Json& data);
};

}  // namespace veloria
