/*
 * Tests the player's balances: what is added or paid, at which limits a balance stops, and what is
 * refused. The tests call the static functions of Economy and then read the result from the
 * balance itself, from the stored settings, or from the events gained, changed and refused. A
 * listener that captures a test's local variables is removed before the test ends, since the
 * events outlive it.
 */
#include "player/economy/Economy.h"

#include "player/economy/VipManager.h"
#include "tests/Device.h"

namespace veloria {
namespace {

using Grant = Economy::Grant;
using Vip = Economy::Vip;

using EconomyTest = Device;

TEST_F(EconomyTest, ANewPlayerHasSomethingToStartWith) {
  EXPECT_EQ(Economy::Coin(), 500);
  EXPECT_EQ(Economy::Ticket(), 50);
  EXPECT_EQ(Economy::TicketDonate(), 0);
  EXPECT_EQ(Economy::Lucky(), 5);
}

TEST_F(EconomyTest, CoinsStopAtTheirCapAndAtNothing) {
  // 49,999,950 and 100 would make 50,000,050, which is cut to the cap of 50,000,000. The setting
  // last_coin_get still holds the 100 that were asked for, not the 50 that fitted.
  Economy::SetCoin(49'999'950);
  Economy::IncreaseCoin(100, "Shop");
  EXPECT_EQ(Economy::Coin(), 50'000'000);
  EXPECT_EQ(Preferences::GetInt("last_coin_get"), 100);
  Economy::SetCoin(60'000'000);
  Economy::IncreaseCoin(100, "Gift");
  EXPECT_EQ(Economy::Coin(), 60'000'000) << "the player had them before the cap was lowered";
  Economy::SetCoin(500);
  // Only 500 can be taken, yet last_coin_pay holds the full 700.
  Economy::DecreaseCoin(700, "Gift");
  EXPECT_EQ(Economy::Coin(), 0);
  EXPECT_EQ(Preferences::GetInt("last_coin_pay"), 700);
  EXPECT_EQ(Preferences::GetString("coin_resource"), "Gift");
}

TEST_F(EconomyTest, VipHoldersGetTheirShare) {
  Preferences::SetInt("VIP", 1);
  // The share is a tenth, so WithBonus adds 110 to the starting 500, BonusOnly adds 10 and NoBonus
  // adds 100. Without a membership BonusOnly adds nothing.
  Economy::IncreaseCoin(100, "Gift", Vip::WithBonus, Grant::Silent);
  EXPECT_EQ(Economy::Coin(), 610);
  Economy::IncreaseCoin(100, "Gift", Vip::BonusOnly, Grant::Silent);
  EXPECT_EQ(Economy::Coin(), 620);
  Economy::IncreaseCoin(100, "Gift", Vip::NoBonus, Grant::Silent);
  EXPECT_EQ(Economy::Coin(), 720);
  Preferences::SetInt("VIP", 0);
  Economy::IncreaseCoin(100, "Gift", Vip::BonusOnly, Grant::Silent);
  EXPECT_EQ(Economy::Coin(), 720);
}

TEST_F(EconomyTest, WhoeverShowsAGainSaysWhenItIsDone) {
  bool isDone = false;
  Economy::IncreaseCoin(30, "Gift", Vip::NoBonus, Grant::Counted, [&] { isDone = true; });
  EXPECT_TRUE(std::exchange(isDone, false)) << "nobody shows it";
  Economy::Done shown;
  const int listener = Economy::gained.Add([&](const Economy::Gain& gain) { shown = gain.onDone; });
  // CountedUp hands the callback to the listener through gain.onDone, and it runs only when the
  // listener calls it. With Counted and no listener, as above, it ran by itself.
  Economy::IncreaseCoin(30, "Gift", Vip::NoBonus, Grant::CountedUp, [&] { isDone = true; });
  Economy::gained.Remove(listener);
  EXPECT_FALSE(isDone);
  shown();
  EXPECT_TRUE(isDone);
  EXPECT_EQ(Economy::Coin(), 530);
}

TEST_F(EconomyTest, ReturnedTicketsShowAtOnce) {
  int shown = 0;
  const int listener = Economy::changed.Add([&](Economy::Currency) { shown = Economy::Ticket(); });
  Economy::ReturnTickets(30, "Predict");
  Economy::changed.Remove(listener);
  EXPECT_EQ(shown, 80);
}

TEST_F(EconomyTest, TooManyTicketsAtOnceAreRefused) {
  Economy::IncreaseTicket(600'000, "Gift");
  EXPECT_EQ(Economy::Ticket(), 50);
  EXPECT_FALSE(Preferences::Has("last_ticket_get"));
  // Exactly 500,000 is still accepted. The larger amount before it was refused whole, not cut, and
  // left no trace in last_ticket_get.
  Economy::IncreaseTicket(500'000, "Gift");
  EXPECT_EQ(Economy::Ticket(), 500'050);
  Economy::IncreaseDonateTicket(100'001, "Gift");
  EXPECT_EQ(Economy::TicketDonate(), 0);
}

TEST_F(EconomyTest, PricesArePaidFromWhatIsFree) {
  std::vector<bool> refusals;
  const int listener =
      Economy::refused.Add([&](const Economy::Refusal& refusal) { refusals.push_back(refusal.opensStore); });
  Economy::SetTicket(100);
  Economy::SetTicketBlock(30);
  EXPECT_TRUE(Economy::CheckCanPayTicketPrice(70, false));
  EXPECT_FALSE(Economy::CheckCanPayTicketPrice(80, true));
  EXPECT_TRUE(Economy::CheckCanPayCoinPrice(500, false));
  EXPECT_FALSE(Economy::CheckCanPayCoinPrice(501, false));
  EXPECT_TRUE(Economy::CheckCanPayDonateTicketPrice(0));
  EXPECT_FALSE(Economy::CheckCanPayDonateTicketPrice(1));
  EXPECT_EQ(refusals, (std::vector{true, false, false}));
  Economy::SetTicketBlock(130);
  EXPECT_EQ(Economy::FreeTickets(), 0) << "what is free can still be had";
  Economy::refused.Remove(listener);
}

TEST_F(EconomyTest, CupsCountOnlyWhenTheLeaderboardIsOpen) {
  Economy::IncreaseCup(10);
  EXPECT_EQ(Economy::ScoreOnline(), 0);
  Economy::SetLevel(5);
  Economy::IncreaseCup(10);
  EXPECT_EQ(Economy::ScoreOnline(), 10);
}

TEST_F(EconomyTest, LossesAreCountedByMode) {
  // The stored text is no JSON, so the count starts afresh instead of failing.
  Preferences::SetString("lose_online", "damaged");
  Economy::IncreaseGameModeOnlineLose("HokmDuel");
  Economy::IncreaseGameModeOnlineLose("HokmDuel");
  EXPECT_EQ(Preferences::GetString("lose_online"), R"({"HokmDuel":2})");
  EXPECT_EQ(Economy::LoseCount(), 2);
}

}  // namespace
}  // namespace veloria
