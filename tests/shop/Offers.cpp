/*
 * Tests the special offer and the daily box from the configuration to the purchase. Configure
 * stores a configuration with five offers, reads it and initialises the special offer again, so a
 * test changes what is for sale by calling it once more. The tests of the daily box set the stored
 * time left or the stored avatar instead. Purchases go through Checkout, and the results are read
 * from the offer, the page on top, the balances and the preferences. What a step grants or stores
 * is still there for the next steps of the same test, so their order matters.
 */
#include "base/DateTime.h"
#include "base/Json.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "player/countdowns/TimeManager.h"
#include "services/settings/Configuration.h"
#include "shop/ShopManager.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/DailyOffer.h"
#include "shop/offers/OfferPack.h"
#include "shop/offers/SpecialOffer.h"
#include "shop/offers/UIShopPack.h"
#include "tests/MainScene.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class OffersTest : public MainScene {
 protected:
  // The level matters: at level 9 an offer that is otherwise on sale isn't shown, so a test that
  // expects one needs the higher level set here.
  OffersTest() {
    Application::SetReachable(true);
    Economy::SetLevel(24);
  }

  static SpecialOffer& Offer() { return *SpecialOffer::instance; }

  // Makes a configuration with five special offers, of which only those at these positions are for sale.
  static void Configure(const std::vector<int>& positions, int count = 7, const char* uid = "spring", int back = 900) {
    Json items = Json::List();
    for (int i = 0; i < 5; ++i) {
      // An offer is for sale when its position, counted from 0, is in the list: {1, 3} turns on
      // the second and the fourth, and {} none. The five have the same uid and contents, so a
      // different result comes from the position alone.
      items.Add(Json::Record{{"offer", std::ranges::count(positions, i) > 0},
                             {"id", "offer"},
                             {"uid", uid},
                             {"name", "Spring_بهار"},
                             {"description", "New_تازه"},
                             {"price", 60000},
                             {"discount", "45000"},
                             {"start_date", 100},
                             {"end_date", 2000000000},
                             {"count", count},
                             {"data", Json::List{Json::Record{{"item", "vip"}, {"item_count", 3}},
                                                 Json::Record{{"item", "back_card"}, {"item_count", back}},
                                                 Json::Record{{"item", "back_card_2"}, {"item_count", 12}},
                                                 Json::Record{{"item", "dice"}, {"item_count", 3}},
                                                 Json::Record{{"item", "coin"}, {"item_count", 500}}}}});
    }
    const Json data = Json::Record{{"shop", Json::Record{{"items", items}}}};
    // The data goes into the outer record as text, so it is JSON written inside JSON. The server
    // time is the present one, which lies between start_date and end_date.
    Preferences::SetString(
        "appConfig",
        Json(Json::Record{{"server_time", DateTime::Now().Format("MM/dd/yyyy HH:mm:ss")}, {"data", data.Write()}})
            .Write());
    // Init has to follow Read, or the offer would still be the one of the previous configuration.
    Configuration::Read();
    Offer().Init();
  }
};

// Positions 1 and 3 are both on, and the later one wins, which gives version Four. Paying 45000
// instead of 60000 is 25 percent off.
TEST_F(OffersTest, TheLastOneThatIsOnIsLive) {
  Configure({1, 3});
  EXPECT_TRUE(Offer().IsOnSale());
  EXPECT_EQ(Offer().velorOfferVersion, VelorOfferVersion::Four);
  EXPECT_EQ(Offer().offerPack.discount, 25);
  EXPECT_EQ(Offer().offerPack.vipPlusAmount, 3);
  EXPECT_EQ(Offer().offerPack.secondBackCardIndex, -1) << "only the fifth kind has two";
  Configure({});
  EXPECT_FALSE(Offer().IsOnSale());
  Configure({3}, 0);
  EXPECT_FALSE(Offer().IsOnSale()) << "none is left";
  Economy::SetLevel(9);
  Configure({3});
  EXPECT_FALSE(Offer().IsOnSale());
}

// By the server's clock the offer has seven hours left, while the device's clock is moved a day
// ahead. If the device counted, the offer would have ended 17 hours ago. Two seconds of running
// must take off just these two seconds.
TEST_F(OffersTest, AnOfferEndsInItsTimeWhateverTheDeviceSays) {
  constexpr int hour = 3600;
  Configure({3});
  const double start = 2'000'000'000 - 7 * hour;
  Configuration::SetServerTime(DateTime::FromUnixSeconds(start));
  Offer().Init();
  DateTime::SetOffset(24 * hour);
  Run(2);
  DateTime::SetOffset(0);
  EXPECT_TRUE(Offer().IsOnSale());
  EXPECT_NEAR(Offer().SecondsLeft(), 7 * hour - 2, 1);
  world.Step(8 * hour);  // lets eight hours pass in a single frame, as when the computer has slept for a night
  Run(2);
  EXPECT_FALSE(Offer().IsOnSale());
  // The stored configuration still contains the server time of the moment when Configure ran,
  // which is before the end of the offer. If it were taken over, the offer would be on sale again.
  Configuration::Read();
  Offer().Init();
  EXPECT_FALSE(Offer().IsOnSale()) << "an old answer that is read again doesn't put the clock back";
}

// A purchase is remembered by the uid, which is also the id that Checkout gets. Reading "spring"
// again therefore brings nothing back, but "summer" with the same contents does. Back 900 is one
// that the game doesn't know.
TEST_F(OffersTest, WhatWasBoughtStaysAwayUntilAnotherOfferComes) {
  Configure({3});
  const int coins = Economy::Coin();
  EXPECT_TRUE(Checkout::ShopGiveItems("spring", ItemType::VelorOffer));
  EXPECT_EQ(Economy::Coin(), coins + 500) << "an unknown back keeps nothing else from being given";
  EXPECT_EQ(ShopInfo::instance->selectedDiceId, 3);
  EXPECT_FALSE(Offer().IsOnSale());
  Configure({3});
  EXPECT_FALSE(Offer().IsOnSale());
  Configure({3}, 7, "summer");
  EXPECT_TRUE(Offer().IsOnSale());
}

TEST_F(OffersTest, NobodyPaysForWhatTheyHaveAlready) {
  // Goes back after looking, so that the next call opens the page anew and sees what was granted
  // in between.
  const auto showsDiscount = [] {
    Offer().OpenSpecialOffer();
    const Ref<Object> page = UIManager::instance->Topmost();
    const bool isShown = page->Get<UIShopPack>().sale->IsActive();
    UIManager::instance->GoBack();
    return isShown;
  };
  // Position 4 lets the player choose between back 11 and back 12, which is the fixed back_card_2
  // of Configure. Owning one leaves the other to buy; owning both ends the sale.
  Configure({4}, 7, "one of two backs", 11);
  EXPECT_TRUE(showsDiscount());
  CosmeticKind::Of(ShopItemType::BackCard).Grant(12);
  EXPECT_TRUE(showsDiscount()) << "the player can choose the other one";
  CosmeticKind::Of(ShopItemType::BackCard).Grant(11);
  EXPECT_FALSE(Offer().IsOnSale());
  // Position 2 sells back 10 and die 3 together. With the die owned the offer stays but its
  // discount is hidden, and with both owned it is gone.
  Configure({2}, 7, "a back and a die", 10);
  EXPECT_TRUE(showsDiscount());
  CosmeticKind::Of(ShopItemType::Dice).Grant(3);
  EXPECT_FALSE(showsDiscount()) << "the rest costs less in the shop";
  CosmeticKind::Of(ShopItemType::BackCard).Grant(10);
  EXPECT_FALSE(Offer().IsOnSale());
}

TEST_F(OffersTest, OneOfTwoThingsIsChosenBeforeAnythingIsPaid) {
  Configure({4});
  // This is more than the price of 60000, so a lack of coins can't be the reason why a purchase
  // doesn't go on.
  Economy::SetCoin(100000);
  Checkout::Buy("spring", ItemType::VelorOffer);
  EXPECT_EQ(Economy::Coin(), 100000);
  const auto isAsked = [] { return PopupManager::instance->purchase->IsShown(); };
  // Back 12 is the choice at index 1, so Buy doesn't ask while that is marked. Index 0 is the
  // other back, which the player lacks.
  CosmeticKind::Of(ShopItemType::BackCard).Grant(12);
  Offer().SelectAvatar(1);
  Checkout::Buy("spring", ItemType::VelorOffer);
  EXPECT_FALSE(isAsked()) << "the player has it, and the other one is new";
  Offer().SelectAvatar(0);
  Checkout::Buy("spring", ItemType::VelorOffer);
  EXPECT_TRUE(isAsked());
  Offer().SelectAvatar(1);
  Checkout::ShopGiveItems("spring", ItemType::VelorOffer);
  EXPECT_EQ(Preferences::GetInt("backcardselected"), 12);
  Configure({4}, 7, "another");
  Offer().SelectAvatar(1);
  Offer().OpenSpecialOffer();
  EXPECT_EQ(Offer().Selected(), -1) << "what the player marked before they went away isn't bought by a hasty tap";
}

TEST_F(OffersTest, TheDailyBoxGoesOnUntilItsTimeIsUp) {
  DailyOffer& daily = *DailyOffer::instance;
  // Puts the box into a known state, as if the player had left the game some seconds ago with this
  // much time left. The time is written a second time because OfferSold_Timeout comes in between,
  // and LoadOfferPack must start from the given value.
  const auto start = [&](int left, double secondsAgo) {
    Preferences::SetInt("active_offer", 1);
    Preferences::SetInt("offer_availability_time", left);
    TimeManager::SetLastGameTime(DateTime::FromUnixSeconds(DateTime::Now().UnixSeconds() - secondsAgo));
    daily.OfferSold_Timeout();
    Preferences::SetInt("offer_availability_time", left);
    daily.LoadOfferPack();
  };
  // Ten minutes away take 600 from 3600 seconds. A second load that took them off again would
  // leave 2400.
  start(3600, 600);
  ASSERT_TRUE(daily.Present());
  EXPECT_EQ(daily.Present()->id, "daily_2");
  EXPECT_NEAR(Preferences::GetInt("offer_availability_time"), 3000, 2);
  daily.LoadOfferPack();
  EXPECT_NEAR(Preferences::GetInt("offer_availability_time"), 3000, 2) << "the player was away only once";
  start(3600, 3 * 24 * 3600);
  EXPECT_TRUE(daily.Present()) << "another day has another box";
  EXPECT_GT(Preferences::GetInt("offer_availability_time"), 3600);
  // The remainder plus one stays within 1 to 39 and is never the present avatar: 5 gives 6, and 39
  // gives 1.
  const int avatar = daily.Avatar() % 39 + 1;  // another one of the 39 avatars that the daily offer can contain
  for (int id = 1; id < 40; ++id) {
    if (id != avatar) CosmeticKind::Of(ShopItemType::Avatar).Grant(id);
  }
  EXPECT_EQ(daily.Avatar(), avatar) << "the player got the others meanwhile";
  OfferPack::OpenPage();
  const Ref<Object> page = Ui().Topmost();
  EXPECT_TRUE(Checkout::ShopGiveItems(daily.Present()->id, ItemType::DailyOfferPack));
  EXPECT_EQ(Preferences::GetInt("avatarselected"), avatar) << "the one that was shown";
  EXPECT_FALSE(daily.Present());
  // Opening and closing another panel brings back what was under it, and the page of a sold box
  // must not be among that.
  Ui().OpenPanel(Ui().gameMode);
  Ui().ClosePanel(Ui().gameMode);
  EXPECT_FALSE(page->IsActive()) << "it doesn't come back with the menu";
}

TEST_F(OffersTest, WhoeverHasAllAvatarsFindsNoneInTheDailyBox) {
  for (int id = 0; id < 100; ++id) CosmeticKind::Of(ShopItemType::Avatar).Grant(id);
  // This avatar was stored for an earlier daily offer, and not for the present one.
  Preferences::SetInt("bought_avatar", 5);
  // A new component hasn't chosen any avatar itself, so it meets the stored 5 as a restarted game
  // would.
  DailyOffer& daily = Object::Create("another run").Add<DailyOffer>();
  daily.LoadOfferPack();
  ASSERT_TRUE(daily.Present());
  OfferPack::OpenPage();
  const OfferPack& page = Ui().Topmost()->Get<OfferPack>();
  EXPECT_FALSE(page.avatar->IsActiveAndEnabled());
  EXPECT_FALSE(page.realPrice->IsActiveAndEnabled()) << "it is the price with an avatar";
  const int worn = Preferences::GetInt("avatarselected");
  EXPECT_TRUE(Checkout::ShopGiveItems(daily.Present()->id, ItemType::DailyOfferPack));
  EXPECT_EQ(Preferences::GetInt("avatarselected"), worn);
}

}  // namespace
}  // namespace veloria
