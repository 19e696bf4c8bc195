/*
 * Hands out rewards in the main scene and looks at set moments at the panels, the counters and the
 * stored amounts. What the player owns and what the menu shows can differ for a while: a silent
 * grant changes the account at once, and the counter follows when the reward is shown. The runs
 * between the checks are chosen to stop between two stages of this.
 */
#include "games/progression/GameRewards.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "games/progression/ExpManager.h"
#include "player/economy/Economy.h"
#include "tests/MainScene.h"
#include "ui/menu/MenuCounters.h"

namespace veloria {
namespace {

class GameRewardsTest : public MainScene {
 protected:
  GameRewards& rewards = *GameRewards::instance;
};

TEST_F(GameRewardsTest, AfterAnOnlineGameCupsThenTicketsThenExperienceAreShown) {
  // The account already holds 90 tickets after this, while the counter still shows 50. The reward
  // below only brings the counter up to 90 and must not add another 40.
  Economy::IncreaseTicket(40, "HokmDuel", Economy::Grant::Silent);
  bool isDone = false;
  rewards.GetUiCup(GameRewards::OnlineReward{.tableName = "HokmDuel", .cups = 5, .ticketReward = 40, .onlineXp = 30},
                   [&] { isDone = true; });
  Run(0.5);
  EXPECT_TRUE(rewards.cupRewardPanel->IsShown());
  EXPECT_EQ(rewards.cupRewardTextPanel->text, "+5");
  Run(2);
  EXPECT_FALSE(rewards.cupRewardPanel->IsShown());
  EXPECT_EQ(MenuCounters::instance->ticket->text, "50");
  EXPECT_EQ(Preferences::GetInt("currentexp"), 0);
  Run(4);
  EXPECT_TRUE(isDone);
  EXPECT_EQ(MenuCounters::instance->ticket->text, "90");
  EXPECT_EQ(Economy::Ticket(), 90);
  EXPECT_EQ(Preferences::GetInt("currentexp"), 30);
}

TEST_F(GameRewardsTest, ExperienceThatWasAddedUnseenFillsItsBarInTheMenu) {
  const Text& bar = *ExpManager::instance->progressText;
  Ui().OpenPanel(Ui().gameMode);
  bool isDone = false;
  rewards.IncreaseExp(40, [&] { isDone = true; });
  Run(2);
  EXPECT_TRUE(isDone) << "the next game doesn't wait for it";
  EXPECT_EQ(Preferences::GetInt("currentexp"), 40);
  EXPECT_TRUE(bar.text.starts_with("0 /")) << bar.text;
  Ui().GoToMainMenu();
  // Stops at the first change of the bar, so that the next check can tell a gradual rise from a
  // jump to 40.
  EXPECT_TRUE(StepUntil([&] { return !bar.text.starts_with("0 /"); }));
  EXPECT_FALSE(bar.text.starts_with("40 /")) << "it rises step by step";
  Run(1);
  EXPECT_TRUE(bar.text.starts_with("40 /")) << bar.text;
}

TEST_F(GameRewardsTest, ADrawPaysItsCoinsOnce) {
  for (const bool wasPaid : {false, true}) {
    if (wasPaid) Economy::IncreaseCoin(50, "HokmDuel", Economy::Vip::NoBonus, Economy::Grant::Silent);
    // Taken after the silent grant, so the difference holds only what `GetUiCup` pays: 50 coins,
    // or none if `wasPaid` is set.
    const int before = Economy::Coin();
    rewards.GetUiCup(
        GameRewards::OnlineReward{.ticketReward = 50, .isDraw = true, .isTicketFee = false, .wasPaid = wasPaid});
    Run(5);
    EXPECT_EQ(Economy::Coin() - before, wasPaid ? 0 : 50);
  }
}

TEST_F(GameRewardsTest, VipHoldersGainMoreExperience) {
  Preferences::SetInt("VIPm", 1);
  GameRewards::EarnExp(20);
  // With the VIP mark set, 20 points become 22.
  EXPECT_EQ(ExpManager::Earned(), 22);
}

TEST_F(GameRewardsTest, TellsWhatAGameTookFromTheClan) {
  rewards.GetClanExp(false, 7, 20);
  Run(0.5);
  // The loss is passed as a positive 7 and shown with a minus. The player's own 20 points are
  // still added afterwards.
  EXPECT_EQ(rewards.clanCupRewardTextPanel->text, "-7");
  Run(4);
  EXPECT_EQ(Preferences::GetInt("currentexp"), 20);
}

}  // namespace
}  // namespace veloria
