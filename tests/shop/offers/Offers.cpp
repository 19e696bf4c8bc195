/*
 * Tests the pages that sell the piggy bank and the welcome packs, and the rules behind them. The
 * jar has to be enabled and have steps before it takes tickets; wins then fill it up to its
 * highest step, and its price follows from the step that it has reached. Steps, periods and
 * tickets are set directly where a test needs exact numbers, and otherwise come from a
 * configuration that is read first and loaded afterwards. The steps are static, so each jar test
 * begins by setting or loading them, except where none are needed to show a closed jar.
 */
#include "base/Words.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "games/maps/GameEnds.h"
#include "player/economy/Economy.h"
#include "player/economy/PiggyBankManager.h"
#include "player/economy/ServerClock.h"
#include "player/economy/VipManager.h"
#include "services/settings/Configuration.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/CoinToTicketConvertManager.h"
#include "shop/offers/NewbieOfferPanel.h"
#include "shop/offers/PiggyBankPanel.h"
#include "shop/offers/PiggyBankUIHelper.h"
#include "social/push/NotificationsManager.h"
#include "tests/MainScene.h"
#include "ui/menu/MenuCounters.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class OfferPagesTest : public MainScene {
 protected:
  // Takes seconds from now by the server's clock, and negative ones lie in the past: -86400 and
  // -60 make a period that ended a minute ago.
  static void RunPeriod(double startsIn, double endsIn) {
    Preferences::SetString("piggy_bank_start_date", ServerClock::Write(ServerClock::Now().Plus(startsIn)));
    Preferences::SetString("piggy_bank_end_date", ServerClock::Write(ServerClock::Now().Plus(endsIn)));
  }
};

TEST_F(OfferPagesTest, TheJarTakesAShareUpToItsHighestStep) {
  using Jar = PiggyBankManager;
  Jar::stepInfos = {{.id = "a", .targetTicket = 100}, {.id = "b", .targetTicket = 300}};
  Jar::AddTicketToBank(100, 20);
  EXPECT_EQ(Jar::CurrentPiggyBankTicket(), 0) << "it is closed";
  Jar::EnablePiggyBank();
  // Shares are rounded down: 20 percent of 15 is 3, and of 7 it is 1.4, which gives 1.
  EXPECT_EQ(Jar::CalculatePiggyTicket(15, 20), 3);
  EXPECT_EQ(Jar::CalculatePiggyTicket(7, 20), 1);
  // With 10 tickets of room left, the calculated share is still the full 30, and AddTicketToBank
  // is what stops at 300. Once the jar is full, the calculation gives 0 as well.
  Preferences::SetInt("piggy_bank_ticket", 290);
  EXPECT_EQ(Jar::CalculatePiggyTicket(150, 20), 30);
  Jar::AddTicketToBank(150, 20);
  EXPECT_EQ(Jar::CurrentPiggyBankTicket(), 300);
  EXPECT_EQ(Jar::CalculatePiggyTicket(150, 20), 0);
}

TEST_F(OfferPagesTest, AWinOnlineFillsTheJarByWhatItsPanelShows) {
  PiggyBankManager::stepInfos = {{.id = "a", .targetTicket = 100}};
  PiggyBankManager::EnablePiggyBank();
  OnlineGameModeInfo map;
  map.piggyTicketPercent = 20;
  using enum models::GameOutcome;
  // The rows build on each other. The first win puts in 4 of 100, so the win of 1000 coins, whose
  // share would be 200, finds room for 96, and the last one for nothing.
  for (const auto& [outcome, coins, share] :
       {std::tuple(Won, 20, 4), {Draw, 20, 0}, {Lost, 20, 0}, {Won, 1000, 96}, {Won, 20, 0}}) {
    models::GameResultData result{.outcome = outcome, .coins = coins};
    const int before = PiggyBankManager::CurrentPiggyBankTicket();
    GameEnds::onlinePaid.Invoke(map, result);
    EXPECT_EQ(PiggyBankManager::CurrentPiggyBankTicket() - before, share);
    // The listener writes the share into the result, which is where the panel gets it. It must be
    // the amount that really went in, not the calculated one.
    EXPECT_EQ(result.piggyTickets, share);
  }
}

TEST_F(OfferPagesTest, TicketsFlyToTheJarOnceAfterAWinUnlessThePlayerPlaysOn) {
  PiggyBankManager::stepInfos = {{.id = "a", .targetTicket = 100}};
  PiggyBankManager::EnablePiggyBank();
  OnlineGameModeInfo map;
  map.piggyTicketPercent = 20;
  const auto win = [&] {
    models::GameResultData result{.outcome = models::GameOutcome::Won, .coins = 20};
    GameEnds::onlinePaid.Invoke(map, result);
  };
  // Gives the player tickets, and counts how many objects fly over the screen at once: five to the number of tickets,
  // and five to the piggy bank.
  const auto gain = [this] {
    const Object& sky = *MenuCounters::instance->coin3DParent;
    // The parent already has children before anything flies, so they are taken off the count.
    const std::size_t patterns = sky.ChildCount();
    Economy::IncreaseTicket(5, "Gift");
    std::size_t most = 0;
    // Watches five seconds in small steps and keeps the highest count, because the objects don't
    // stay.
    for (int i = 0; i < 100; ++i) {
      Run(0.05);
      most = std::max(most, sky.ChildCount() - patterns);
    }
    return most;
  };
  win();
  EXPECT_EQ(gain(), 10u);
  EXPECT_EQ(gain(), 5u);
  win();
  // Tells of a change in tickets without one, as when the player goes on to the next game. The
  // win's flight is then dropped, and the next gift flies alone.
  Economy::changed.Invoke(Economy::Currency::Ticket);
  EXPECT_EQ(gain(), 5u) << "the win was never counted up";
}

TEST_F(OfferPagesTest, TheJarIsSoldAsFullAsItIsWhateverItsBarShowsYet) {
  PiggyBankManager::stepInfos = {{.id = "a", .targetTicket = 40, .price = 5},
                                 {.id = "b", .targetTicket = 600, .price = 70}};
  PiggyBankManager::EnablePiggyBank();
  Economy::SetCoin(100);
  // Opens the panel at 64 tickets and again at 600, and buys after half a second, when the bar may
  // still be moving. The price must be 70, for the 600 tickets that are stored, and not the 5 of
  // the lower step.
  for (const int tickets : {64, 600}) {
    Ui().GoToMainMenu();
    Preferences::SetInt("piggy_bank_ticket", tickets);
    PiggyBankPanel::Open();
    Run(0.5);
  }
  PiggyBankPanel::instance->Buy();
  EXPECT_EQ(PopupManager::instance->purchase->coins->text, "70");
}

TEST_F(OfferPagesTest, TheJarIsOpenOnceAPeriod) {
  using Jar = PiggyBankManager;
  constexpr double day = 86400;
  Jar::stepInfos = {{.id = "a", .targetTicket = 100, .price = 5}};
  EXPECT_FALSE(Jar::CanUsePiggyBank()) << "no period is known";
  RunPeriod(60, day);
  EXPECT_FALSE(Jar::CanUsePiggyBank());
  RunPeriod(-day, -60);
  EXPECT_FALSE(Jar::CanUsePiggyBank());
  RunPeriod(-day, day);
  // No earlier purchase is stored, so these tickets are taken as belonging to the present period
  // and are kept.
  Preferences::SetInt("piggy_bank_ticket", 50);
  Jar::stepInfos[0].price = 0;
  EXPECT_FALSE(Jar::CanUsePiggyBank()) << "nobody could break it";
  Jar::stepInfos[0].price = 5;
  EXPECT_TRUE(Jar::CanUsePiggyBank());
  EXPECT_EQ(Jar::CurrentPiggyBankTicket(), 50) << "nothing says that they are of an earlier period";
  // Breaking the jar empties it and closes it for the rest of the period.
  Jar::BuyDone();
  EXPECT_EQ(Jar::CurrentPiggyBankTicket(), 0);
  EXPECT_FALSE(Jar::CanUsePiggyBank());
  // The last purchase was three days ago and the new period began two days ago, so the jar opens
  // again. The 50 tickets are older than the period and are dropped.
  Preferences::SetString("last_buy_piggy_bank", ServerClock::Write(ServerClock::Now().Plus(-3 * day)));
  Preferences::SetInt("piggy_bank_ticket", 50);
  RunPeriod(-2 * day, day);
  EXPECT_TRUE(Jar::CanUsePiggyBank()) << "a new period";
  EXPECT_EQ(Jar::CurrentPiggyBankTicket(), 0);
}

// The steps come from the game data and their prices from the shop. Whether a price is missing, or
// even the steps themselves, the player's 600 tickets must not be cut down to a lower step.
TEST_F(OfferPagesTest, TheJarHoldsAsMuchWhetherItsStepsAreSoldOrNot) {
  const std::string steps = R"([{"name": "piggy_bank", "steps": [
      {"name": "low", "win_conditions": [{"item": "target_ticket", "item_count": "40"}]},
      {"name": "top", "win_conditions": [{"item": "target_ticket", "item_count": "600"}]}]}])";
  const std::string shop =
      R"({"shopping_center": {"shops": [{"name": "piggy_bank", "steps": [{"id": "low", "price": "5"}]}]}})";
  RunPeriod(-60, 86400);
  PiggyBankManager::stepInfos = {{.id = "top", .targetTicket = 600}};
  PiggyBankManager::EnablePiggyBank();
  Preferences::SetInt("piggy_bank_ticket", 600);
  for (const auto& [data, game] : {std::pair(shop, steps), {"{}", steps}, {"{}", "[]"}}) {
    Preferences::SetString("appConfig", Json(Json::Record{{"data", data}, {"game_data", game}}).Write());
    Configuration::Read();
    // The steps have to exist before prices can be put on them, so the order of these two calls
    // matters.
    PiggyBankUIHelper::LoadPiggyInfos();
    PiggyBankUIHelper::LoadPiggyPrice();
    if (PiggyBankManager::CanUsePiggyBank()) PiggyBankManager::EnablePiggyBank();
    EXPECT_EQ(PiggyBankManager::CurrentPiggyBankTicket(), 600) << data << game;
    EXPECT_FALSE(Checkout::ShopGiveItems("top", ItemType::PiggyBank)) << "nobody sells it";
    // Only the first configuration sells a step. Its panel shows 5, the price of "low", though the
    // jar is full enough for "top", which has no price.
    if (data != shop) continue;
    PiggyBankPanel::Open();
    Run(0.5);
    EXPECT_EQ(PiggyBankPanel::instance->currentPriceText->text, "5");
  }
}

TEST_F(OfferPagesTest, ABrokenJarRemindsOfNothing) {
  PiggyBankManager::stepInfos = {{.id = "a", .targetTicket = 40, .price = 5}};
  PiggyBankManager::EnablePiggyBank();
  Preferences::SetInt("piggy_bank_ticket", 40);
  // Removes reminders from elsewhere, since the function below counts any that is shown. The jar's
  // own is due after 60 seconds, and the test looks at 120.
  Reminders::CancelAll();
  NotificationsManager::SetNotification("PiggyBank", 60);
  ASSERT_TRUE(Checkout::ShopGiveItems("a", ItemType::PiggyBank));
  int shown = 0;
  const auto usual = std::exchange(Reminders::shower, [&](const Reminders::Reminder&) { ++shown; });
  Reminders::ShowDue(static_cast<std::int64_t>(DateTime::Now().Plus(120).UnixSeconds()));
  EXPECT_EQ(shown, 0);
  Reminders::shower = usual;
}

TEST_F(OfferPagesTest, DiscountsAreRoundedInThePlayersFavour) {
  const auto off = [](int charged, int price) {
    // In spite of its name, discountPercent is the price that is charged. 66667 of 100000 is 33.3
    // percent off and is shown as 34. A charge or a price of 0 gives 0, which also avoids dividing
    // by zero.
    return NewbieOfferManager::NewbiePackage{.discountPercent = charged, .price = price}.PercentOff();
  };
  EXPECT_EQ(off(70000, 100000), 30);
  EXPECT_EQ(off(66667, 100000), 34);
  EXPECT_EQ(off(100000, 100000), 0);
  EXPECT_EQ(off(0, 100000), 0) << "nothing says that it is free";
  EXPECT_EQ(off(10, 0), 0);
}

TEST_F(OfferPagesTest, WhoHasVipPlusHearsBeforePayingThatPlainVipAddsNothing) {
  Configuration::Read();
  NewbieOfferManager::instance->LoadPacks();
  int refusals = 0;
  const int listener = VipManager::refused.Add([&](const Words&) { ++refusals; });
  VipManager::SetVIP(true);
  Checkout::Buy("newbie_start", ItemType::NewbieOffer);
  EXPECT_EQ(refusals, 1);
  Checkout::Buy("newbie_legend", ItemType::NewbieOffer);
  EXPECT_EQ(refusals, 1) << "it brings more VIP+";
  // The listener refers to a local variable, so it has to go before the test ends.
  VipManager::refused.Remove(listener);
}

// The pack lists five rewards, but its tile shows two: the coins, and the choice between avatars
// 12 and 15. The coins stand first although the configuration names them last.
TEST_F(OfferPagesTest, AWelcomePackShowsNothingThatItDoesntBring) {
  const Json data = Json::Parse(R"({"shopping_center": {"shops": [{"name": "newbie_packages", "steps": [
      {"id": "newbie_start", "name": "Pack_بسته", "price": "70", "rewards": [
        {"item": "dice", "item_count": "3"}, {"item": "ticket_donate", "item_count": "50"},
        {"item": "avatar", "item_count": "14"}, {"item": "double_avatar", "item_count": "12-15"},
        {"item": "coin", "item_count": "300"}]}]}]}})");
  Preferences::SetString("appConfig", Json(Json::Record{{"data", data.Write()}}).Write());
  Configuration::Read();
  NewbieOfferManager::instance->LoadPacks();
  NewbieOfferPanel::Open();
  const std::vector<Object*> shown = NewbieOfferPanel::instance->packs[0]->contents->Children();
  ASSERT_EQ(shown.size(), 2U);
  EXPECT_EQ(shown[0]->Get("label").Get<Text>().text, "300");
  EXPECT_TRUE(shown[1]->Get("second").IsShown());
}

// Checks that the server's configuration contains every pack that the game can sell, and no others.
TEST_F(OfferPagesTest, TheConfigurationKnowsEveryPack) {
  Configuration::Read();
  PiggyBankUIHelper::LoadPiggyInfos();
  PiggyBankUIHelper::LoadPiggyPrice();
  ASSERT_EQ(PiggyBankManager::stepInfos.size(), 3U);
  EXPECT_FALSE(PiggyBankManager::stepInfos[0].description.fa.empty());
  NewbieOfferManager& offer = *NewbieOfferManager::instance;
  offer.LoadPacks();
  ASSERT_EQ(offer.packages.size(), 2U);
  EXPECT_EQ(offer.packages[1].Charged(), 149);
  const int coins = Economy::Coin();
  // Gives the contents without a payment, so the balance rises by the full 8000.
  offer.GiveItems(offer.packages[1]);
  EXPECT_EQ(Economy::Coin(), coins + 8000);
  EXPECT_EQ(Preferences::GetInt("avatarselected"), 15);
  EXPECT_TRUE(NewbieOfferManager::BoughtNewbieOfferPack());
  CoinToTicketConvertManager::instance->Init();
  EXPECT_TRUE(CoinToTicketConvertManager::instance->IsOffered());
}

}  // namespace
}  // namespace veloria
