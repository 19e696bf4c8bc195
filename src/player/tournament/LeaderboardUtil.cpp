/*
 * Looks up leaderboard values by key and turns them into numbers or rewards. The two number
 * readers share one path: TryGetMetaDataItemValue finds the text, and ReadNumber parses it. The
 * rewards come instead from two parallel lists in the reply, matched by position.
 */
#include "player/tournament/LeaderboardUtil.h"

#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/SameText.h"

namespace veloria {

namespace {

template <typename Number>
std::optional<Number> ReadNumber(const char* operation, const std::optional<std::string>& text, std::string_view key) {
  // Stays empty if the text is missing, which isn't logged, or if parsing fails inside the guard.
  std::optional<Number> number;
  if (text) {
    log::Guard(std::string(operation) + " [" + std::string(key) + "], Err",
               [&] { number = ParseNumber<Number>(*text); });
  }
  return number;
}

// The kind of reward with this name, whether that is written in capital letters or not.
GiftRewardType KindOf(const std::string& name) {
  constexpr int last = static_cast<int>(GiftRewardType::diamond);
  // Tries the values from 1 to `diamond`, so the enum must have no gaps there, and a kind added
  // after `diamond` would not be found.
  for (int number = 1; number <= last; ++number) {
    const auto kind = static_cast<GiftRewardType>(number);
    if (IsSameText(NameOf(kind), name)) return kind;
  }
  return GiftRewardType::none;
}

}  // namespace

std::optional<std::string> LeaderboardUtil::TryGetMetaDataItemValue(const MetaData& metaData,
                                                                    std::string_view itemKey) {
  const LeaderBoardMetaData* found = FindBy(metaData, &LeaderBoardMetaData::key, itemKey);
  return found ? std::optional(found->value) : std::nullopt;
}

std::optional<int> LeaderboardUtil::TryGetMetaItemIntValue(const MetaData& metaData, std::string_view itemKey) {
  return ReadNumber<int>("TryGetMetaItemIntValue", TryGetMetaDataItemValue(metaData, itemKey), itemKey);
}

std::optional<double> LeaderboardUtil::TryGetMetaItemDoubleValue(const MetaData& metaData, std::string_view itemKey) {
  return ReadNumber<double>("TryGetMetaItemDoubleValue", TryGetMetaDataItemValue(metaData, itemKey), itemKey);
}

std::vector<std::optional<LeaderboardCustomReward>> LeaderboardUtil::GetLeaderBoardCustomRewards(const Json& data) {
  const Json& values = data["custom_reward_values"];
  std::vector<std::optional<LeaderboardCustomReward>> rewards;
  for (const Json& kind : data["custom_reward_types"].Entries()) {
    const GiftRewardType type = KindOf(kind.As<std::string>());
    // The size is still the current index here, so the value must be read before the list grows.
    const std::string value = values[rewards.size()].As<std::string>();
    // Unknown kinds take a place, too. If the second of three is unknown, the third rank's reward
    // is still at index 2.
    rewards.emplace_back();
    if (type != GiftRewardType::none) rewards.back() = LeaderboardCustomReward{type, value};
  }
  return rewards;
}

}  // namespace veloria
