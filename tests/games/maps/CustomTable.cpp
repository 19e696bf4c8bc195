/*
 * Checks the reward derived from fee and rounds, and what SetCurrentRoomInfo writes into a map.
 */
#include "games/maps/CustomTable.h"

namespace veloria {
namespace {

TEST(CustomTable, RewardsGrowWithFeeAndRoundsWithinTheirBounds) {
  // A fee of 100 out of 500 at full rounds earns a fifth of 100, so 20, and 9 rounds count as the
  // 3 allowed. Limits of zero must give the minimum, 5, without a division by zero. In the last
  // case fee times rounds doesn't fit into 32 bits.
  const struct {
    int min, max, maxFee, maxRound, fee, round, reward;
  } cases[] = {{0, 100, 500, 3, 100, 3, 20},  {10, 100, 500, 3, 0, 3, 10},
               {0, 100, 500, 3, 500, 9, 100}, {0, 0, 500, 3, 100, 3, 0},
               {5, 0, 0, 0, 0, 0, 5},         {0, 100, 2'000'000'000, 1000, 2'000'000'000, 2000, 100}};
  for (const auto& [min, max, maxFee, maxRound, fee, round, reward] : cases) {
    EXPECT_EQ(CalculateReward(min, max, maxFee, maxRound, fee, round), reward) << min << " " << max << " " << fee;
  }
}

TEST(CustomTable, AMapIsPlayedAsItsOwnerHasSettledIt) {
  OnlineGameModeInfo map;
  map.isCustom = map.coinFee = true;
  map.customOnlineGameModeInfos = {
      {.rounds = 3, .maxFee = 500, .maxCup = 10, .playersCount = 4, .rewardMultiplier = 1.5},
      {.rounds = 7, .maxFee = 500, .maxCup = 35, .playersCount = 4, .rewardMultiplier = 1.8}};
  // Seven rounds select the second entry: 201 * 1.8 = 361.8 gives 361, and 35 * 201 / 500 = 14.07
  // gives 14 cups.
  SetCurrentRoomInfo(map, {.fee = 201, .rounds = 7, .playersCount = 4});
  EXPECT_EQ(map.pay, 201);
  EXPECT_EQ(map.reward, 361) << "1.8 times the fee, cut off";
  EXPECT_EQ(map.cupReward, 14);
  EXPECT_FALSE(map.coinFee);
  SetCurrentRoomInfo(map, {.fee = 2'000'000'000, .rounds = 7, .playersCount = 4});
  EXPECT_EQ(map.pay, 500) << "anybody may name any fee";
  map.mapType = MapType::ZoruZada;
  SetCurrentRoomInfo(map, {.fee = 30, .rounds = 7, .playersCount = 4});
  EXPECT_EQ(map.pay, 30) << "a room to talk in costs its maker what they have named";
  EXPECT_EQ(map.FeeOf(30), 0) << "and the guests nothing";
}

}  // namespace
}  // namespace veloria
