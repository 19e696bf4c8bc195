/*
 * Checks how leaderboard metadata and lists of custom rewards are read, on fixed values without a
 * game or a server.
 */
#include "player/tournament/LeaderboardUtil.h"

#include <gtest/gtest.h>

#include "base/Json.h"

namespace veloria {
namespace {

using Util = LeaderboardUtil;

TEST(Leaderboards, MetaDataAreReadByKeyAndKind) {
  const Util::MetaData items = {{"active", "12"}, {"active", "13"}, {"rate", "1.5"}};
  // Of two items with the same key the first one counts. Keys must match in case, and a value that
  // is no whole number gives no int.
  EXPECT_EQ(Util::TryGetMetaItemIntValue(items, "active"), 12);
  EXPECT_EQ(Util::TryGetMetaItemDoubleValue(items, "rate"), 1.5);
  EXPECT_EQ(Util::TryGetMetaItemIntValue(items, "rate"), std::nullopt);
  EXPECT_EQ(Util::TryGetMetaDataItemValue(items, "Active"), std::nullopt);
}

TEST(Leaderboards, RewardsOfUnknownKindsStayEmpty) {
  const auto rewards = Util::GetLeaderBoardCustomRewards(Json::Parse(
      R"({"custom_reward_types":["coin","avatarx","XP","NormalSpin"],"custom_reward_values":["500",7,100,1]})"));
  ASSERT_EQ(rewards.size(), 4u);
  EXPECT_EQ(rewards[0]->rewardValue, "500");
  // An unknown kind keeps an empty place, so that the rewards after it stay in line with the
  // lists.
  EXPECT_FALSE(rewards[1]);
  EXPECT_EQ(rewards[2]->rewardType, GiftRewardType::xp);
  EXPECT_EQ(rewards[3]->rewardType, GiftRewardType::NormalSpin);
}

}  // namespace
}  // namespace veloria
