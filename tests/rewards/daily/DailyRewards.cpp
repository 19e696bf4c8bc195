/*
 * Checks which daily reward is open at a given time after the last claim, and what taking it does.
 * Claim writes the record of an earlier claim straight into the preferences; OpenDay then gives
 * the shared manager a fresh table of five days and lets it judge that record, so Claim has to run
 * first. The last test needs neither of them and tries the choice among the rewards of a single
 * day.
 */
#include "engine/platform/Preferences.h"
#include "player/economy/Economy.h"
#include "player/economy/ServerClock.h"
#include "rewards/daily/DailyRewardManager.h"
#include "services/packs/AssetBundleManager.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class DailyRewardsTest : public MainScene {
 protected:
  // Pretends that the player took the reward of the third day so many seconds ago.
  static void Claim(double secondsAgo) {
    const std::string time = ServerClock::Now().Plus(-secondsAgo).FormatUtc("yyyy-MM-ddTHH:mm:ss");
    Preferences::SetString("daily_reward_data", R"({"LastClaimId":3,"LastClaimTime":")" + time + "\"}");
  }
  // Gives the id of the open day, or 0 if the manager finds none. Day 4, for example, is worth 100
  // * 4 = 400 coins.
  static int OpenDay() {
    DailyRewardManager& manager = *DailyRewardManager::instance;
    manager.dailyRewardItemInfos.clear();
    for (int day = 1; day <= 5; ++day) {
      manager.dailyRewardItemInfos.push_back(
          {.giftRewardType = GiftRewardType::coin, .dailyValue = 100 * day, .dailyId = day});
    }
    return manager.CheckDailyRewardData(manager.dailyRewardItemInfos) ? manager.OpenDay()->dailyId : 0;
  }
};

TEST_F(DailyRewardsTest, ADayLastsFrom24To48Hours) {
  constexpr double hour = 3600;
  struct Case {
    double hours;
    int day;
  };
  // Negative hours put the claim in the future: 5 hours ahead keeps the day closed, but 9000 hours
  // ahead must not lock the player out. The cases beside a limit keep at least 0.01 hours, or 36
  // seconds, away from it, because the stored time has whole seconds and the clock runs on during
  // the test.
  for (const Case& one :
       {Case{-9000, 4}, {-5, 0}, {0.1, 0}, {23.98, 0}, {24.01, 4}, {47.98, 4}, {48.01, 1}, {900, 1}}) {
    Claim(one.hours * hour);
    EXPECT_EQ(OpenDay(), one.day) << one.hours;
  }
  // The daily rewards begin again with the first day after the player has taken the last one, and also if the server's
  // configuration announces a new series of rewards.
  Claim(60);
  // A claim of 60 seconds ago would by itself leave the day closed, so the 1 below comes from this
  // mark.
  Preferences::SetInt("daily_reward_completed", 1);
  EXPECT_EQ(OpenDay(), 1);
  Claim(60);
  Preferences::SetString("client_daily_reward_id", "last year's");
  EXPECT_EQ(OpenDay(), 1);
}

TEST_F(DailyRewardsTest, ADayIsTakenOnceTogetherWithItsGift) {
  Claim(25 * 3600);
  ASSERT_EQ(OpenDay(), 4);
  const int coins = Economy::Coin();
  DailyRewardManager::instance->Open();
  Run(0.1);
  EXPECT_FALSE(Ui().mainMenu->IsShown());
  DailyRewardManager::instance->Claim();
  // The second call must add nothing: the player gets 400 coins below, not 800.
  DailyRewardManager::instance->Claim();
  EXPECT_TRUE(Ui().mainMenu->IsShown());
  EXPECT_EQ(Economy::Coin(), coins + 400);
  EXPECT_EQ(OpenDay(), 0);
}

TEST_F(DailyRewardsTest, WhatIsOwnedIsReplacedAndWhatCantBeReadIsLeftOut) {
  const auto day = [](std::vector<Challenge::Item> rewards) {
    const auto item = DailyRewardManager::CheckCosmeticRewards("1", rewards);
    return item ? std::pair(item->giftRewardType, item->dailyValue) : std::pair(GiftRewardType::none, 0);
  };
  using enum GiftRewardType;
  // This also clears the mark of all other avatars, so that number 13 counts as not owned.
  for (CosmeticInfo& avatar : Catalogues::Get().avatars) avatar.bought = avatar.id == 12;
  EXPECT_EQ(day({{"avatar", "12"}, {"coin", "500"}}), std::pair(coin, 500));
  EXPECT_EQ(day({{"avatar", "13"}, {"coin", "500"}}), std::pair(avatar, 13));
  EXPECT_EQ(day({{"coin", "100-500"}}).first, none) << "its range is its own fallback";
  EXPECT_EQ(day({{"Coin", "100"}}).first, none);
  EXPECT_EQ(day({}).first, none);
  EXPECT_EQ(day({{"coin", "500-100"}, {"coin", "1"}}), std::pair(coin, 500)) << "a range that runs backwards";
}

}  // namespace
}  // namespace veloria
