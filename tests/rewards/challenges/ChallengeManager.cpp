#include "rewards/challenges/ChallengeManager.h"

#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/ui/Button.h"
#include "games/progression/AchievementManager.h"
#include "games/progression/Deeds.h"
#include "games/progression/ExpManager.h"
#include "player/economy/Economy.h"
#include "player/economy/Trades.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/challenges/UIChallenge.h"
#include "services/settings/Configuration.h"
#include "services/settings/GameSettings.h"
#include "social/notices/NotifPanel.h"
#include "tests/MainScene.h"
#include "tests/PretendedTime.h"
#include "ui/WindowTurn.h"

namespace veloria {
namespace {

Challenge::Step Step(std::vector<Challenge::Item> goals, std::vector<Challenge::Item> rewards) {
  return {.description = "What_چه", .rewards = std::move(rewards), .win_conditions = std::move(goals)};
}

class ChallengeTest : public MainScene {
 protected:
  ChallengeTest() {
    Run(0.1);  // lets the game start without a challenge; the test sets one afterwards
    manager.activeChallenge =
        Challenge{.steps = {Step({{"kot", "3"}, {"play_14", "2"}}, {{"coin", "500"}, {"vipm", "7"}, {"ticket", "5"}}),
                            Step({{"kot", "5"}}, {{"coin", "100"}})},
                  .start_date = static_cast<int>(Configuration::ServerTime().UnixSeconds()) - 60,
                  .end_date = static_cast<int>(Configuration::ServerTime().UnixSeconds()) + 3600,
                  .name = "One_یک",
                  .uid = "one",
                  .version = "1.0",
                  .active = true};
  }

  ChallengeManager& manager = *ChallengeManager::instance;
};

TEST_F(ChallengeTest, CountsWhatThePresentStepNamesAndPaysInTheMenu) {
  Ui().mainMenu->SetActive(false);
  Deeds::Count("break");
  Deeds::Count("play_14", 7);
  Deeds::Count("kot", 2);
  EXPECT_EQ(manager.GoalOf(0).done, 2);
  EXPECT_EQ(manager.GoalsOf(0).at(1).done, 2) << "counted beside it";
  Deeds::Count("kot");
  // The player has already done what the challenge asks, and does it once more before they get the reward.
  Deeds::Count("kot");
  Run(1);
  EXPECT_EQ(ChallengeManager::challeng_level(), 0);
  // Waits until the game has asked the server for the player's VIP membership. There is no server here, so this fails.
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  Run(0.1);
  // A player with the higher membership VIP+ can't win the plain VIP membership, but gets all other rewards.
  Preferences::SetInt("VIP", 1);
  std::optional<WindowTurn> gain(std::in_place, WindowTurn::Rank::Gain);
  Ui().mainMenu->SetActive(true);
  Run(0.2);
  EXPECT_EQ(ChallengeManager::challeng_level(), 1);
  EXPECT_EQ(Economy::Coin(), 1050) << "with the VIP bonus";
  EXPECT_EQ(Economy::Ticket(), 55);
  EXPECT_EQ(manager.GoalOf(1).done, 4) << "counts belong to the whole challenge";
  Run(3);
  EXPECT_EQ(Economy::Ticket(), 55);
}

TEST_F(ChallengeTest, NewcomersLookForwardToItOnlyWhileItRuns) {
  // It begins on Monday, and on Sunday only its winners are shown.
  int days = 0;
  for (int day = 0; day < 7; ++day) {
    DateTime::SetOffset(day * 24 * 3600.0);
    Configuration::Read();
    days += ExpManager::BeginsAt(2).en == "weekly challenge" ? 1 : 0;
  }
  DateTime::SetOffset(0);
  EXPECT_EQ(days, 6);
}

TEST_F(ChallengeTest, WhatStepsHaveBroughtIsShownOnceThePlayerStaysInTheMenu) {
  const auto reads = [this](const char* amount) {
    Run(0.2);
    const bool isShown =
        GiftPanelUIHelper::IsOpen() && GiftPanelUIHelper::instance->tiles->Get("label").Get<Text>().text == amount;
    Ui().GoBack();
    return isShown;
  };
  manager.activeChallenge->steps[0].rewards = {{{"coin", "500"}}};
  // Checks that no reward is shown while the player goes from one game to the next, when the main menu is only visible
  // for a moment.
  std::optional<WindowTurn> gain(std::in_place, WindowTurn::Rank::Gain);
  for (const int kots : {3, 2}) {
    Deeds::Count("kot", kots);
    Run(1);
    EXPECT_FALSE(GiftPanelUIHelper::IsOpen());
  }
  EXPECT_EQ(ChallengeManager::challeng_level(), 2);
  gain.reset();
  NotifPanel::IngameNotif("", {}, NotifPanel::type::Game, false, {});
  Run(1);
  EXPECT_FALSE(GiftPanelUIHelper::IsOpen()) << "it would lie over a friend's call";
  NotifPanel::instance->OnSubmit(false);
  Run(7);  // waits for the messages that both steps of the challenge are done; the reward is shown after them
  EXPECT_TRUE(reads("+500"));
  Run(3);
  EXPECT_TRUE(reads("+100"));
}

TEST_F(ChallengeTest, WhoeverLeavesBeforeThatReadsItAfterTheNextStart) {
  Economy::SetLevel(2);
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  std::optional<WindowTurn> gain(std::in_place, WindowTurn::Rank::Gain);
  Deeds::Count("kot", 3);
  Run(1);
  world.LoadScene("Scenes/MainGame");
  Run(0.1);
  gain.reset();
  EXPECT_TRUE(StepUntil(GiftPanelUIHelper::IsOpen)) << "once the services have said what they know of the player's VIP";
}

TEST_F(ChallengeTest, AReachedStepIsPaidOnceThoughAnotherChallengeRunsByThen) {
  const PretendedTime now(DateTime::FromLocal(2026, 12, 30));  // a Wednesday; on Sundays no other one runs
  Application::SetReachable(true);
  Economy::SetLevel(2);
  Preferences::SetInt("currentexp", 3);
  Ui().mainMenu->SetActive(false);
  manager.activeChallenge->steps.resize(1);
  manager.activeChallenge->steps[0].rewards = {{{"coin", "500"}, {"xp", "4"}}};
  Deeds::Count("kot", 3);
  for (int starts = 0; starts < 2; ++starts) {
    world.LoadScene("Scenes/MainGame");
    Run(2);
    EXPECT_EQ(Economy::Coin(), 1000);
    EXPECT_EQ(Preferences::GetInt("currentexp") + Preferences::GetInt("earned_exp"), 7);
    EXPECT_EQ(Preferences::GetInt("challenge_complete"), 1) << "it was the last step";
    EXPECT_EQ(ChallengeManager::challeng_level(), 0);
  }
}

TEST_F(ChallengeTest, AStepThatAnOlderVersionHasNotedWithoutItsPrizeIsPaid) {
  Preferences::SetInt("challenge_reached", 1);
  Deeds::Count("kot", 3);
  Run(0.2);
  EXPECT_EQ(Economy::Ticket(), 55);
}

TEST_F(ChallengeTest, NothingCountsBeforeTheFeeIsPaid) {
  manager.activeChallenge->new_price = "50";
  Deeds::Count("kot", 3);
  EXPECT_EQ(manager.GoalOf(0).done, 0);
  EXPECT_EQ(manager.GetPhase(), ChallengeManager::Phase::Unpaid);
  manager.PayEntryFee();
  EXPECT_EQ(Economy::Ticket(), 0);
  Deeds::Count("kot", 1);
  EXPECT_EQ(manager.GoalOf(0).done, 1);
}

TEST_F(ChallengeTest, OneThatBeginsWhileTheGameRunsCounts) {
  manager.activeChallenge->start_date += 65;
  Deeds::Count("kot", 1);
  EXPECT_EQ(manager.GoalOf(0).done, 0);
  Run(10);
  Deeds::Count("kot", 1);
  EXPECT_EQ(manager.GoalOf(0).done, 1);
}

TEST_F(ChallengeTest, AFreeOneThatBeginsOnItsWaitingPageIsEnteredThere) {
  manager.activeChallenge->start_date += 65;
  UIChallenge::instance->Open();
  Run(1);
  Object& page = Panels::Page("main/challenge-wait");
  EXPECT_TRUE(page.Get("panel/ok").IsActive());
  Run(10);
  EXPECT_FALSE(page.Get("panel/ok").IsActive());
  ASSERT_TRUE(page.Get("panel/start").IsActive());
  page.Get("panel/start").Get<Button>().tap.Invoke();
  Run(1);
  EXPECT_TRUE(Panels::Page("main/challenge").IsActive());
  EXPECT_FALSE(page.IsActive());
}

TEST_F(ChallengeTest, ItsPagesCloseWhenThereIsNoneAnyMore) {
  for (const char* const name : {"main/challenge", "main/challenge-wait"}) {
    SCOPED_TRACE(name);
    UIChallenge::instance->Open();
    Run(1);
    const Object& page = Panels::Page(name);
    ASSERT_TRUE(page.IsActive());
    // Opens the raffle's page over the challenge, lets the challenge end, and closes the raffle's page again. The
    // challenge's page must be closed then, too.
    Object& screen = Panels::Page("main/raffle");
    Ui().OpenPanel(screen);
    const std::optional<Challenge> challenge = std::exchange(manager.activeChallenge, {});
    ChallengeManager::changed.Invoke();
    Ui().ClosePanel(screen);
    Run(1);
    EXPECT_FALSE(page.IsActive());
    manager.activeChallenge = challenge;
    manager.activeChallenge->start_date += 65;
  }
}

TEST_F(ChallengeTest, ChancesAtARaffleGrowDearer) {
  ChallengeMetaData data{
      .StepsExtraChanceBase = {{2, 10}}, .StepsExtraChanceMultiplier = {{2, 5}}, .StepExtraChanceMax = {{2, 3}}};
  std::vector<int> prices;
  while (data.CanBuyChance(2)) {
    prices.push_back(data.ChancePrice(2));
    ++data.StepsExtraChance[2];
    data = ChallengeMetaData::Read(data.Write());
  }
  EXPECT_THAT(prices, testing::ElementsAre(10, 15, 20));
}

TEST_F(ChallengeTest, AChanceAtARaffleIsPaidWheneverTheAnswerComes) {
  Trades::Make("chance", Json::Record{{"challenge", "one"}, {"step", 0}, {"cup", 1}, {"price", 40}});
  EXPECT_EQ(Economy::Ticket(), 50);
  EXPECT_FALSE(Economy::CheckCanPayTicketPrice(11, false)) << "the rest is spoken for";
}

TEST_F(ChallengeTest, APlaceInTheRaffleWaitsForTheLink) {
  Ui().mainMenu->SetActive(false);
  manager.activeChallenge->steps[0].win_conditions->push_back({"step_extra_chance_base_below_500", "10"});
  Deeds::Count("kot", 3);
  Run(1);
  EXPECT_EQ(Trades::CountOpen("challenge"), 1);
}

TEST_F(ChallengeTest, AchievementsHaveALevelForEachThreshold) {
  Achievement wins{.achievementCondition = {10, 50, 100}, .level = 2};
  EXPECT_EQ(wins.ProgressOf(60).done, 10);
  EXPECT_EQ(wins.ProgressOf(60).needed, 50);
  Economy::SetWinOffline(Json(Json::Record{{"esfahan", 10}}));
  for (int i = 0; i < 2; ++i) AchievementManager::CheckAchievement("challenge");
  // The stored list consists of pairs: the number of an achievement, and its level.
  const Json stored = Json::Parse(Preferences::GetString("Achievements"))["Achievements"];
  EXPECT_EQ(stored.Write(), "[0,1,8,1]");
}

}  // namespace
}  // namespace veloria
