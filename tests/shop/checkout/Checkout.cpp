/*
 * Tests the path of a purchase: Checkout finds the sale, checks it, asks the player, checks again
 * after the yes, then takes the price and gives the goods as one step. The shop's item is
 * registered once, but its price and its effect are static variables that a test can change at any
 * time, even while the question is open. Some tests read the preferences file itself, because what
 * counts after a crash is what was written. The last part covers goods that a server makes, where
 * the answer arrives later or the order fails.
 */
#include "shop/checkout/Checkout.h"

#include <fstream>
#include <sstream>

#include "base/Json.h"
#include "engine/animation/Animation.h"
#include "player/economy/Trades.h"
#include "tests/MainScene.h"
#include "ui/menu/MenuCounters.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

// Tests of buying, in a shop that sells one pack of lucky cards. The pack doesn't contain anything; each test decides
// what happens when the player gets it.
class CheckoutTest : public MainScene {
 protected:
  // The type of the item that the test's shop sells; the game itself sells nothing of this type.
  static constexpr auto kind = static_cast<ItemType>(15);
  static inline Sale sale;
  static inline std::function<void()> give;
  // Runs once for all tests of the suite. Both functions look at sale and give when they are
  // called, so each test's values count without registering again.
  static void SetUpTestSuite() {
    Checkout::Register(kind, {.find = [](const std::string& id) -> std::optional<Sale> {
                                return id == "jar" ? std::optional(sale) : std::nullopt;
                              },
                              .give = [](const std::string&) { give(); }});
  }

  // Brings the static variables back to a known state. The save puts 1000 coins into the file,
  // which the first test expects to find there in the middle of a purchase.
  CheckoutTest() {
    Economy::SetCoin(1000);
    Economy::SetTicket(10);
    sale = {.coins = 400};
    give = [] { Preferences::SetInt("goods", Preferences::GetInt("goods") + 1); };
    Preferences::Save();
  }

  static bool IsAsked() { return PopupManager::instance->purchase->GetObject().IsActive(); }
  static void BuyWithYes() {
    Checkout::Buy("jar", kind);
    // A failed ASSERT leaves only this function, and the test that called it goes on.
    ASSERT_TRUE(IsAsked());
    PopupManager::instance->OnSubmit(true);
  }
  // Reads the file and not the values in memory, so it shows what would be left if the game ended
  // now.
  Json Written() const {
    std::ostringstream text;
    text << std::ifstream(folder + "/preferences.json").rdbuf();
    return Json::Parse(text.str())["integers"];
  }
};

// The goods ask for a save while the purchase is still going on. The file must keep the old 1000
// coins and no goods until both can be written, and a WhenSaved callback has to wait for that too.
TEST_F(CheckoutTest, PriceAndGoodsAreWrittenTogetherWhateverIsSavedInBetween) {
  give = [this] {
    Preferences::SetInt("goods", 1);
    Preferences::Save();
    EXPECT_EQ(Written()["coin"].As<int>(), 1000);
    EXPECT_FALSE(Written().Has("goods"));
    Preferences::WhenSaved([this] { EXPECT_EQ(Written()["goods"].As<int>(), 1) << "others hear of what is stored"; });
  };
  BuyWithYes();
  EXPECT_EQ(Written()["coin"].As<int>(), 600);
  EXPECT_EQ(Written()["goods"].As<int>(), 1);
  EXPECT_EQ(Written()["purchase_count"].As<int>(), 1);
}

TEST_F(CheckoutTest, WhatCantBeGivenCostsNothing) {
  // Fails after it has already changed something. Both the 50 coins and the price of 400 must be
  // undone, so the balance is 1000 again.
  give = [] {
    Economy::IncreaseCoin(50, "Shop");
    throw Error("the jar is broken");
  };
  BuyWithYes();
  EXPECT_EQ(Economy::Coin(), 1000);
  EXPECT_EQ(Preferences::GetInt("purchase_count"), 0);
}

TEST_F(CheckoutTest, RefusesBeforeItAsks) {
  struct Case {
    const char* what;
    Sale sale;
    int blocked;
    bool isAsked;
  };
  // Of 10 tickets 4 are blocked, so 6 can be spent and 7 can't. The last two rows share a limit:
  // 1000 + 49999001 is 50000001 and refused, but paying 1 coin first makes it 50000000, which is
  // allowed.
  for (const Case& c : {Case{"all coins", {.coins = 1000}, 0, true},
                        {"too few coins", {.coins = 1001}, 0, false},
                        {"free tickets", {.tickets = 6}, 4, true},
                        {"blocked tickets", {.tickets = 7}, 4, false},
                        {"a grant above its limit", {.bringsTickets = 500001}, 0, false},
                        {"a full balance", {.bringsCoins = 49999001}, 0, false},
                        {"a balance that gets full", {.coins = 1, .bringsCoins = 49999001}, 0, true}}) {
    sale = c.sale;
    Preferences::SetInt("ticket_blocked", c.blocked);
    Checkout::Buy("jar", kind);
    EXPECT_EQ(IsAsked(), c.isAsked) << c.what;
    // Closes the question, or the next case would find it still open.
    PopupManager::instance->OnSubmit(false);
  }
  Checkout::Buy("no such jar", kind);
  EXPECT_FALSE(IsAsked());

  // The trade holds 4 tickets, but only once it is made. Buy therefore still asks for 7 of 10, and
  // the yes is refused because 6 are free by then.
  Trades::Register("held tickets", {.ask = [](auto&&...) {}, .held = [](const Json&) { return 4; }});
  Preferences::SetInt("ticket_blocked", 0);
  sale = {.tickets = 7};
  Checkout::Buy("jar", kind);
  EXPECT_TRUE(IsAsked());
  Trades::Make("held tickets", {});
  PopupManager::instance->OnSubmit(true);
  EXPECT_EQ(Economy::Ticket(), 10) << "an open trade needs them";
}

TEST_F(CheckoutTest, WhatAServerMakesIsSoldOnceUntilItHasArrived) {
  constexpr auto made = static_cast<ItemType>(30);
  static Post::Callback arrive, fail;
  // Keeps both callbacks instead of answering, so the test decides when the server answers and
  // how.
  Trades::Register("order", {.ask = [](const Json&, const std::string&, const Post::Callback& onDone,
                                       const Post::Callback& onError) { arrive = onDone, fail = onError; },
                             .isSold = true});
  Checkout::Register(made, {.find = [](const std::string&) { return std::optional(sale); },
                            .give = [](const std::string&) { Trades::Make("order", {}); },
                            .trade = "order"});
  const auto isAskedFor = [](ItemType type) {
    Checkout::Buy("jar", type);
    const bool isAsked = IsAsked();
    PopupManager::instance->OnSubmit(false);
    return isAsked;
  };
  const auto order = [] {
    Checkout::Buy("jar", made);
    PopupManager::instance->OnSubmit(true);
  };
  order();
  EXPECT_FALSE(Ui().errorPanel->IsShown());
  // A timeout doesn't tell whether the order was made, so the trade stays open and the same item
  // can't be bought again yet.
  fail({.response_type = "408"});
  EXPECT_TRUE(Ui().errorPanel->IsShown()) << "the player hears that it comes later";
  EXPECT_FALSE(isAskedFor(made));
  EXPECT_TRUE(isAskedFor(kind)) << "anything else can be bought";
  arrive({});
  EXPECT_EQ(Economy::Coin(), 600);
  EXPECT_TRUE(isAskedFor(made));
  order();
  EXPECT_FALSE(isAskedFor(made));
  // What the game has stored now is enough to return the price, once, even if it is killed before the answer.
  Application::Start({.dataFolder = folder});
  // Asks again for the order that was open when the game stopped, which also renews the callbacks.
  // The second order had left 200 coins, and two refusals must return 400 once: 600, not 1000.
  Trades::AskForOpen();
  for (int answers = 0; answers < 2; ++answers) fail({.response_type = "400"});
  EXPECT_EQ(Economy::Coin(), 600);
  EXPECT_EQ(Written()["coin"].As<int>(), 600);
  EXPECT_TRUE(isAskedFor(made)) << "the player has their money back";
  // Given without Buy, so no price was paid and the refusal has none to return.
  EXPECT_TRUE(Checkout::ShopGiveItems("jar", made));
  fail({.response_type = "400"});
  EXPECT_EQ(Economy::Coin(), 600) << "a gift has cost nothing";
}

TEST_F(CheckoutTest, WhatChangedBeforeTheYesIsCheckedAgain) {
  Checkout::Buy("jar", kind);
  // The question was for 400. The yes to it must not pay 500, so a new question takes its place,
  // and with 499 coins the next yes is refused.
  sale.coins = 500;
  PopupManager::instance->OnSubmit(true);
  EXPECT_TRUE(IsAsked()) << "another price is another question";
  EXPECT_EQ(Economy::Coin(), 1000);
  Economy::SetCoin(499);
  PopupManager::instance->OnSubmit(true);
  EXPECT_FALSE(IsAsked());
  EXPECT_EQ(Economy::Coin(), 499);
  EXPECT_EQ(Preferences::GetInt("goods"), 0);
}

}  // namespace
}  // namespace veloria
