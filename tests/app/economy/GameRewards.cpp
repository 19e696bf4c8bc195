/*
 * The tests start a reward show on the game manager, let the scene's time pass with Run and
 * compare the panels with the stored balances at chosen moments. Cups come first, then tickets,
 * then experience, so the ticket label is right with its old value early on and with the new one
 * later.
 */
#include "app/economy/GameRewards.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "shop/VipManager.h"
#include "tests/ui/MainScene.h"

namespace veloria {
namespace {

class GameRewardsTest : public MainScene {
 protected:
  GameManager& game = *GameManager::instance;
};

TEST_F(GameRewardsTest, AfterAnOnlineGameCupsThenTicketsThenExperienceAreShown) {
  game.tableCup = 5;
  // The balance rises before the show, but silently: the label must still read 50 after 2.5
  // seconds and reaches 50 + 40 = 90 only later.
  game.IncreaseTicket(40, "HokmDuel", Economy::Grant::Silent);
  bool isDone = false;
  game.GetUiCup({.tableName = "HokmDuel", .ticketReward = 40, .onlineXp = 30}, [&] { isDone = true; });
  Run(0.5);
  EXPECT_TRUE(Ui().cupRewardPanel->IsShown());
  EXPECT_EQ(Ui().cupRewardTextPanel->text, "+5");
  Run(2);
  EXPECT_FALSE(Ui().cupRewardPanel->IsShown());
  EXPECT_EQ(Ui().ticket->text, "50");
  EXPECT_EQ(Preferences::GetInt("currentexp"), 0);
  Run(4);
  EXPECT_TRUE(isDone);
  EXPECT_EQ(Ui().ticket->text, "90");
  EXPECT_EQ(game.Ticket(), 90);
  EXPECT_EQ(Preferences::GetInt("currentexp"), 30);
}

TEST_F(GameRewardsTest, ADrawPaysItsCoinsOnce) {
  for (const bool wasPaid : {false, true}) {
    if (wasPaid) game.IncreaseCoin(50, "HokmDuel", Economy::Vip::NoBonus, Economy::Grant::Silent);
    // Read after the early payment, so a draw that was already paid must add 0 and an unpaid one
    // 50.
    const int before = game.Coin();
    game.GetUiCup({.ticketReward = 50, .isDraw = true, .isTicketFee = false, .wasPaid = wasPaid});
    Run(5);
    EXPECT_EQ(game.Coin() - before, wasPaid ? 0 : 50);
  }
}

TEST_F(GameRewardsTest, VipHoldersGainMoreExperience) {
  VipManager::instance->normalXpPercent = 50;
  Preferences::SetInt("VIPm", 1);
  game.tableCup = 7;
  // With `false` the 7 cups are shown as "-7"; the 20 points grow by 50 percent to 30.
  game.GetClanExp(false, 20);
  Run(0.5);
  EXPECT_EQ(Ui().clanCupRewardTextPanel->text, "-7");
  Run(4);
  EXPECT_EQ(Preferences::GetInt("currentexp"), 30);
}

}  // namespace
}  // namespace veloria
