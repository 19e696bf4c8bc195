/*
 * Checks how coins, tickets, cups and losses change, and what is noted in the preferences along
 * the way. The tests act on the running main scene, so they can also look at what the player sees.
 * The amounts build on what a new player owns, which the first test pins down.
 */
#include "app/economy/Economy.h"

#include "engine/draw/Text.h"
#include "shop/VipManager.h"
#include "tests/ui/MainScene.h"

namespace veloria {
namespace {

using Grant = Economy::Grant;
using Vip = Economy::Vip;

class EconomyTest : public MainScene {
 protected:
  // Set once the `MainScene` base has been built, so the manager must exist by then.
  GameManager& game = *GameManager::instance;
};

TEST_F(EconomyTest, ANewPlayerHasSomethingToStartWith) {
  EXPECT_EQ(game.Coin(), 500);
  EXPECT_EQ(game.Ticket(), 50);
  EXPECT_EQ(game.TicketDonate(), 0);
  EXPECT_EQ(game.Lucky(), 5);
}

TEST_F(EconomyTest, CoinsStopAtTheirCapAndAtNothing) {
  game.SetCoin(49'999'950);
  game.IncreaseCoin(100, "Shop");
  // 49,999,950 and 100 would pass the cap by 50. The preferences still note the full 100, just as
  // they note 700 paid when only 500 were there.
  EXPECT_EQ(game.Coin(), 50'000'000);
  EXPECT_TRUE(Ui().maxCoin->IsActive());
  EXPECT_EQ(Preferences::GetInt("last_coin_get"), 100);
  game.SetCoin(500);
  game.DecreaseCoin(700, "Gift");
  EXPECT_EQ(game.Coin(), 0);
  EXPECT_FALSE(Ui().maxCoin->IsActive());
  EXPECT_EQ(Preferences::GetInt("last_coin_pay"), 700);
  EXPECT_EQ(Preferences::GetString("coin_resource"), "Gift");
}

TEST_F(EconomyTest, VipHoldersGetTheirShare) {
  VipManager::instance->plusCoinPercent = 20;
  Preferences::SetInt("VIP", 1);
  game.IncreaseCoin(100, "Gift", Vip::WithBonus, Grant::Silent);
  // The bonus is 20 percent: 500 + 100 + 20 = 620. `BonusOnly` then adds 20, and `NoBonus` adds
  // 100.
  EXPECT_EQ(game.Coin(), 620);
  game.IncreaseCoin(100, "Gift", Vip::BonusOnly, Grant::Silent);
  EXPECT_EQ(game.Coin(), 640);
  game.IncreaseCoin(100, "Gift", Vip::NoBonus, Grant::Silent);
  EXPECT_EQ(game.Coin(), 740);
  Preferences::SetInt("VIP", 0);
  game.IncreaseCoin(100, "Gift", Vip::BonusOnly, Grant::Silent);
  EXPECT_EQ(game.Coin(), 740);
}

TEST_F(EconomyTest, CoinsThatWereAddedBeforeAreOnlyCountedUp) {
  // This call adds the coins, 500 to 530. The next one only runs the display up to 530, so the
  // balance must not reach 560.
  game.IncreaseCoin(30, "esfahan", Vip::NoBonus, Grant::Silent);
  bool isDone = false;
  game.IncreaseCoin(30, "esfahan", Vip::NoBonus, Grant::CountedUp, [&] { isDone = true; });
  Run(2.15);
  EXPECT_EQ(Ui().coin->text, "520");
  Run(1);
  EXPECT_TRUE(isDone);
  EXPECT_EQ(game.Coin(), 530);
}

TEST_F(EconomyTest, TooManyTicketsAtOnceAreRefused) {
  game.IncreaseTicket(600'000, "Gift");
  // Too large an amount is refused as a whole, not cut down to the limit, and leaves no note.
  EXPECT_EQ(game.Ticket(), 50);
  EXPECT_FALSE(Preferences::Has("last_ticket_get"));
  game.IncreaseTicket(500'000, "Gift");
  EXPECT_EQ(game.Ticket(), 500'050);
  game.IncreaseTicketDoante(100'001, "Gift");
  EXPECT_EQ(game.TicketDonate(), 0);
}

TEST_F(EconomyTest, PricesArePaidFromWhatIsFree) {
  game.SetTicket(100);
  game.SetTicketBlock(30);
  // Blocked tickets can't be spent: 100 - 30 leaves 70.
  EXPECT_TRUE(game.CheckCanPayTicketPrice(70, false));
  EXPECT_FALSE(game.CheckCanPayTicketPrice(80, true));
  EXPECT_TRUE(Ui().notEnoughTickets->IsShown());
  EXPECT_TRUE(game.CheckCanPayCoinPrice(500, false));
  EXPECT_FALSE(game.CheckCanPayCoinPrice(501, false));
  EXPECT_TRUE(game.CheckCanPayDonateTicketPrice(0));
  EXPECT_FALSE(game.CheckCanPayDonateTicketPrice(1));
}

TEST_F(EconomyTest, CupsCountOnlyWhenTheLeaderboardIsOpen) {
  game.IncreaseCup(10);
  EXPECT_EQ(game.ScoreOnline(), 0);
  game.SetLevel(5);
  game.IncreaseCup(10);
  // The 10 cups from before level 5 aren't added later.
  EXPECT_EQ(game.ScoreOnline(), 10);
}

TEST_F(EconomyTest, LossesAreCountedByMode) {
  // This isn't valid JSON, so counting has to start afresh instead of failing.
  Preferences::SetString("lose_online", "damaged");
  game.IncreaseGameModeOnlineLose("HokmDuel");
  game.IncreaseGameModeOnlineLose("HokmDuel");
  EXPECT_EQ(Preferences::GetString("lose_online"), R"({"HokmDuel":2})");
  EXPECT_EQ(game.LoseCount(), 2);
}

}  // namespace
}  // namespace veloria
