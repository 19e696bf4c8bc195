/*
 * Follows coins, tickets and other gains from the moment they're granted until the menu's counters
 * show them. The balance changes at once, while the label lags behind: pieces fly to it and it
 * counts up. What can't be shown yet waits for the menu or for the window of its gift. The tests
 * therefore compare the label at chosen moments, and many begin with a balance of 500.
 */
#include "ui/menu/MenuCounters.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Group.h"
#include "engine/draw/Text.h"
#include "rewards/GiftPanelUIHelper.h"
#include "tests/MainScene.h"
#include "ui/WindowTurn.h"
#include "ui/menu/CoinMove.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {
namespace {

using testing::ElementsAre;

TEST(Numbers, AreShownWithCommasAndWithoutNeedlessPlaces) {
  // Numbers are rounded to two places and lose zeros at the end, and brackets mean a negative
  // number. Text that isn't a number stays as it is, but spaces alone become empty.
  const std::pair<const char*, const char*> cases[] = {
      {"1234567", "1,234,567"}, {"1000", "1,000"},   {"0", "0"},     {"10", "10"},  {"12.5", "12.5"},
      {"2.345", "2.35"},        {"-1500", "-1,500"}, {"abc", "abc"}, {"", ""},      {"  ", ""},
      {"1,234.50", "1,234.5"},  {"1e3", "1,000"},    {" 7 ", "7"},   {"(5)", "-5"}, {"12 coins", "12 coins"}};
  for (const auto& [number, shown] : cases) EXPECT_EQ(UIManager::SetNut(number), shown) << number;
}

class CountersTest : public MainScene {
 protected:
  MenuCounters& counters = *MenuCounters::instance;

  // Gives the player coins, and lists all texts that the label with their coins shows while it counts up.
  std::vector<std::string> Gain(int coins) {
    bool isDone = false;
    Economy::IncreaseCoin(coins, "Gift", Economy::Vip::NoBonus, Economy::Grant::Counted, [&] { isDone = true; });
    std::vector<std::string> shown{counters.coin->text};
    // Waits ten seconds at most. A text is noted only when it differs from the one before, so the
    // result lists the steps of the counting and not the frames.
    for (int i = 0; i < 200 && !isDone; ++i) {
      Run(0.05);
      if (counters.coin->text != shown.back()) shown.push_back(counters.coin->text);
    }
    EXPECT_TRUE(isDone);
    return shown;
  }
};

TEST_F(CountersTest, GainsCountUpInTensAndNeverBeyondTheBalance) {
  EXPECT_THAT(Gain(30), ElementsAre("500", "510", "520", "530"));
  // Two steps of ten lead to 550, and the last one is cut to 5.
  EXPECT_THAT(Gain(25), ElementsAre("530", "540", "550", "555"));
  const std::vector<std::string> large = Gain(1000);
  // The first text is the old balance of 555, and ten steps follow. Nine of them add ten each and
  // reach 645, and the last one jumps to the full balance.
  EXPECT_EQ(large.size(), 11u);
  EXPECT_EQ(large[9], "645");
  EXPECT_EQ(large[10], "1,555");
}

TEST_F(CountersTest, APaymentDuringTheCountingIsSeenAtOnce) {
  Economy::IncreaseCoin(50, "Gift");
  EXPECT_TRUE(StepUntil([&] { return counters.coin->text == "520"; }));
  Economy::DecreaseCoin(540, "Shop");
  // The balance is already 550 while the label still says 520. After paying 540, the label drops
  // to the true 10, and the rest of the counting must not add to it.
  EXPECT_EQ(counters.coin->text, "10");
  Run(2);
  EXPECT_EQ(counters.coin->text, "10");
}

TEST_F(CountersTest, WhatIsWonElsewhereFliesAndCountsOnceTheMenuIsBack) {
  const auto flying = [&] { return counters.coin3DParent->Children().size(); };
  // Some children are there all the time, so only what exceeds this number is flying.
  const std::size_t patterns = flying();
  Ui().mainMenu->SetActive(false);
  // The label doesn't change while the menu is hidden, but the call still reports that it's done.
  EXPECT_THAT(Gain(30), ElementsAre("500")) << "whoever waits for it goes on";
  EXPECT_THAT(Gain(30), ElementsAre("500"));
  Run(5);
  EXPECT_EQ(flying(), patterns);
  Ui().GoToMainMenu();
  std::size_t most = 0;
  for (int i = 0; i < 100; ++i) {
    Run(0.05);
    most = std::max(most, flying());
  }
  // The two gains of 30 are joined into one flight of ten coins.
  EXPECT_EQ(most, patterns + 10) << "once for both";
  EXPECT_EQ(flying(), patterns);
  EXPECT_EQ(counters.coin->text, "560");
}

TEST_F(CountersTest, CoinsOfAGiftFlyToTheCountersOfItsWindowAndOnToTheMenu) {
  const auto areFlying = [&] {
    return std::ranges::any_of(counters.coin3DParent->AllBelow<CoinMove>(), [](const CoinMove* coin) {
      // Coins that exist but are hidden or fully transparent don't count as flying.
      return coin->GetObject().IsShown() && coin->GetObject().Get<Opacity>().value > 0;
    });
  };
  // A game and a gift bring coins at the same time. Those of the gift wait for its window.
  Economy::IncreaseCoin(10, "Game", Economy::Vip::NoBonus, Economy::Grant::Silent);
  // Holds the place of a gift's window in the queue, so the coins of the gift know that they have
  // to wait.
  auto turn = std::make_optional<WindowTurn>(WindowTurn::Rank::Gift);
  Economy::IncreaseCoin(500, "Gift");
  Run(5);
  EXPECT_FALSE(areFlying());
  EXPECT_EQ(counters.coin->text, "500");
  // Adds no coins, but counts up the ten that were granted silently above. That is why the balance
  // ends at 500 + 10 + 500 = 1,010.
  Economy::IncreaseCoin(10, "Game", Economy::Vip::NoBonus, Economy::Grant::CountedUp);
  Run(1);
  EXPECT_TRUE(areFlying());
  Run(4);
  EXPECT_EQ(counters.coin->text, "510");
  GiftPanelUIHelper::Open({{GiftRewardType::coin, "500"}}, congratulations);
  // Gives the place back, so that the gift's window can have its turn.
  turn.reset();
  Run(1);
  EXPECT_TRUE(areFlying());
  const Text& shown = GiftPanelUIHelper::instance->GetObject().Get("counters/coins/label").Get<Text>();
  // The window's own counter goes on from the 510 that the menu shows.
  EXPECT_TRUE(StepUntil([&] { return shown.text == "520"; }));
  // The player closes the window early, and another one covers the menu for a moment.
  Ui().GoBack();
  Ui().OpenPopup(Ui().exitPanel);
  Run(0.1);
  EXPECT_FALSE(areFlying());
  Ui().GoBack();
  Run(3);
  EXPECT_EQ(counters.coin->text, "1,010");
}

TEST_F(CountersTest, EachOfTwoGiftsIsCountedInItsOwnWindow) {
  Economy::IncreaseCoin(100, "Gift");
  Economy::IncreaseCoin(300, "Gift");
  GiftPanelUIHelper::Open({{GiftRewardType::coin, "100"}}, congratulations);
  Run(6);
  // The balance is 900 by now, but this window counts only its own 100.
  EXPECT_EQ(counters.coin->text, "600");
  Ui().GoBack();
  GiftPanelUIHelper::Open({{GiftRewardType::coin, "300"}}, congratulations);
  // The player spends more than the counter shows, because the second gift is already theirs.
  Economy::DecreaseCoin(700, "Shop");
  // 900 - 700 = 200. The payment ends the counting of the second gift as well, so the label stays
  // there.
  EXPECT_EQ(counters.coin->text, "200");
  Run(6);
  EXPECT_EQ(counters.coin->text, "200");
}

TEST_F(CountersTest, CoinsOfAGiftThatIsClosedEarlyDoNotComeOutOfTheNextOne) {
  Ui().OpenPopup(Ui().exitPanel);  // a page without counters lies below
  for (const auto& [coins, shown] : {std::pair{100, "500"}, {300, "800"}}) {
    Economy::IncreaseCoin(coins, "Gift");
    GiftPanelUIHelper::Open({{GiftRewardType::coin, std::to_string(coins)}}, congratulations);
    Run(coins == 100 ? 0.5 : 6);
    // The first window closes after half a second, before anything is counted. The second one
    // shows 500 + 300 = 800, without the 100 that are still waiting.
    EXPECT_EQ(counters.coin->text, shown);
    Ui().GoBack();
    Run(1);
  }
  Ui().GoBack();
  Run(6);
  // Back in the menu, the 100 of the first gift are counted too.
  EXPECT_EQ(counters.coin->text, "900");
}

TEST_F(CountersTest, WhatAGiftsWindowHasNoCounterForIsCountedWhenItIsClosed) {
  const auto flying = [&] { return counters.coin3DParent->Children().size(); };
  const std::size_t patterns = flying();
  ASSERT_EQ(counters.lucky.front()->text, "5");
  Economy::IncreaseLucky(5);
  Economy::IncreaseDonateTicket(20, "Gift");
  EXPECT_EQ(counters.lucky.back()->text, "10") << "they can be used at once";
  GiftPanelUIHelper::Open({{GiftRewardType::lucky, "5"}, {GiftRewardType::ticket_donate, "20"}}, congratulations);
  Run(3);
  EXPECT_EQ(flying(), patterns);
  Ui().GoBack();
  Run(1);
  // The window had no counter for these, so the menu still shows the old numbers when it closes,
  // and they fly only now.
  EXPECT_EQ(counters.lucky.front()->text, "5");
  EXPECT_EQ(counters.ticketDonate->text, "0");
  EXPECT_FALSE(WindowTurn::IsNext(WindowTurn::Rank::Offer)) << "no offer covers them";
  EXPECT_GT(flying(), patterns);
  // Small amounts count up in ones, so 7 is seen on the way from 5 to 10.
  EXPECT_TRUE(StepUntil([&] { return counters.lucky.front()->text == "7"; }));
  EXPECT_TRUE(StepUntil([&] { return counters.ticketDonate->text == "20"; }));
  Run(2);
  EXPECT_EQ(counters.lucky.front()->text, "10");
  EXPECT_EQ(flying(), patterns);
}

TEST_F(CountersTest, CoinsWaitBelowTheCountersUntilTheyFlyThere) {
  Economy::IncreaseCoin(30, "Gift");
  Run(1);
  const Rect row = counters.coin->GetObject().Parent()->WorldRect();
  bool areThere = false;
  for (const CoinMove* coin : counters.coin3DParent->AllBelow<CoinMove>()) {
    if (!coin->GetObject().IsShown()) continue;
    areThere = true;
    const Rect rect = coin->GetObject().WorldRect();
    // The upper edge of each waiting coin must be below the lower edge of the row with the
    // counter.
    EXPECT_LT(rect.y + rect.height, row.y);
  }
  EXPECT_TRUE(areThere);
}

TEST_F(CountersTest, CoinsThatFlyLateRingAgain) {
  const AudioSource& effects = AudioManager::instance->GetObject().Get("fxAudioSource").Get<AudioSource>();
  const auto ringsAgain = [&](double away, const auto& win) {
    Ui().mainMenu->SetActive(false);
    win();
    EXPECT_TRUE(effects.IsPlaying());
    // Time in the game and time in the sound effects pass separately, so the first sound has to be
    // played to its end below. Otherwise it would be taken for a second one.
    Run(away);
    StepUntil([&] {
      // Lets a tenth of a second of the sound effects pass, as a sound card would do while it plays them.
      Mixer::Get().Advance(0.1);
      return !effects.IsPlaying();
    });
    Ui().GoToMainMenu();
    Run(0.1);
    return effects.IsPlaying();
  };
  EXPECT_FALSE(ringsAgain(5, [] { Economy::IncreaseTicket(10, "Gift"); }));
  EXPECT_TRUE(ringsAgain(5, [] { Economy::IncreaseCoin(30, "Gift"); }));
  // Lets the coins of the case before land and their sound fade from memory.
  Run(10);
  EXPECT_FALSE(ringsAgain(0, [] { Economy::IncreaseCoin(30, "Gift"); })) << "the player has just heard it";
}

TEST_F(CountersTest, WhatIsFullAndWhatCannotBePaidIsSaid) {
  Economy::SetCoin(49'999'950);
  Economy::IncreaseCoin(100, "Shop");
  EXPECT_TRUE(counters.maxCoin->IsActive());
  Economy::DecreaseCoin(1, "Gift");
  // One coin below the maximum is enough to take the label away.
  EXPECT_FALSE(counters.maxCoin->IsActive());
  EXPECT_FALSE(Economy::CheckCanPayTicketPrice(80, true));
  const Object& toShop = counters.notEnoughTickets->Get("panel/keys/toShop");
  EXPECT_TRUE(toShop.IsShown());
  EXPECT_TRUE(Ui().errorPanel->IsShown());
  Ui().ClosePopup(counters.notEnoughTickets);
  // At a table the same message appears, but without the key that leads to the shop.
  Ui().Sit(Ui().gameMode);
  EXPECT_FALSE(Economy::CheckCanPayTicketPrice(80, true));
  EXPECT_TRUE(counters.notEnoughTickets->IsShown());
  EXPECT_FALSE(toShop.IsShown()) << "the player would have to leave their place for it";
}

}  // namespace
}  // namespace veloria
