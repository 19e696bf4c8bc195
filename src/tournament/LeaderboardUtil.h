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

// Reads what the server's reply tells about a leaderboard besides the ranked players. Items that are missing or can't
// be read give nothing; the latter are logged.
class LeaderboardUtil {
 public:
  using MetaData = std::vector<LeaderBoardMetaData>;
  static std::optional<std::string> TryGetMetaDataItemValue(const MetaData& metaData, std::string_view itemKey);
  static std::optional<int> TryGetMetaItemIntValue(const MetaData& metaData, std::string_view itemKey);
  static std::optional<double> TryGetMetaItemDoubleValue(const MetaData& metaData, std::string_view itemKey);

  // Reads the rewards for each rank, beginning with the first. Kinds of rewards that this game doesn't know stay empty.
  // Throws Error when the reply has no such lists.
  static std::vector<std::optional<LeaderboardCustomReward>> GetLeaderBoardCustomRewards(const Json& data);
};

}  // namespace veloria
