/*
 * Takes the cosmetics shop through its day: drawing offers, keeping or replacing them, counting
 * watched films, and buying. The shelves draw from the catalogues and remember their offers in the
 * preferences, so the tests change either of these and call Init to see what is drawn next.
 * Purchases go through the counter, which opens a question in the popup manager, and OnSubmit
 * answers it.
 */
#include "base/DateTime.h"
#include "engine/platform/Preferences.h"
#include "services/packs/AssetBundleManager.h"
#include "shop/ShopManager.h"
#include "shop/ShopScreen.h"
#include "shop/checkout/Checkout.h"
#include "tests/MainScene.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class CosmeticsTest : public MainScene {
 protected:
  CosmeticsTest() {
    Economy::SetCoin(20000);
    Economy::SetTicket(1000);
  }
  static ShopManager& Shop() { return *ShopManager::instance; }
  // The purchase popup being open is the sign that the counter accepted a choice.
  static bool IsAsked() { return PopupManager::instance->purchase->GetObject().IsActive(); }
  static std::vector<int> Ids(ShopItemType kind) {
    std::vector<int> ids;
    for (const Cosmetic& item : Shop().shelves.ForSale(kind)) ids.push_back(item.id);
    return ids;
  }
};

TEST_F(CosmeticsTest, EachShelfHasAFewThingsThatThePlayerLacksAndKeepsThemForADay) {
  std::map<ShopItemType, std::vector<int>> shown;
  for (const CosmeticKind& kind : CosmeticKind::All()) {
    const std::vector<Cosmetic> items = Shop().shelves.ForSale(kind.itemType);
    EXPECT_EQ(items.size(), static_cast<std::size_t>(kind.drawn)) << kind.sink;
    for (const Cosmetic& item : items) EXPECT_FALSE(item.bought || item.unique) << kind.sink << item.id;
    shown[kind.itemType] = Ids(kind.itemType);
  }
  EXPECT_TRUE(CosmeticKind::Of(ShopItemType::Dice).Find(0)->bought) << "a new player's die isn't sold to them";
  // Init runs again with the offers already stored, so it must bring back the same ids rather than
  // draw new ones.
  Shop().shelves.Init();
  for (const auto& [kind, ids] : shown) EXPECT_EQ(Ids(kind), ids);

  // Pretends that the shop got its present offers in another century, as when the device's clock was wrong then. The
  // shop must replace them.
  for (const char* century : {"19", "21"}) {
    const std::string key = "\"3\":\"";
    std::string stored = Preferences::GetString("shop_items");
    // Finds each date that stands after this key and begins with "20", and replaces just these two
    // digits. An offer dated 2025, for example, becomes one from 1925 and then one from 2125.
    for (std::size_t at = 0; (at = stored.find(key + "20", at)) != stored.npos; ++at) {
      stored.replace(at + key.size(), 2, century);
    }
    Preferences::SetString("shop_items", stored);
    Shop().Open();
    // A new draw can happen to pick the same things for some kinds, so it is enough that one shelf
    // differs.
    EXPECT_TRUE(std::ranges::any_of(shown, [](const auto& before) { return Ids(before.first) != before.second; }));
    // The new offers become the ones to compare with in the second round.
    for (const auto& [kind, ids] : shown) shown[kind] = Ids(kind);
  }
}

TEST_F(CosmeticsTest, WhatAPackBringsAfterTheStartComesToTheOpenShop) {
  std::vector<CosmeticInfo>& known = Catalogues::Get().avatars;
  // Empties the catalogue itself, since known is a reference to it. The shelves are thus drawn
  // while there are no avatars.
  const std::vector<CosmeticInfo> all = std::exchange(known, {});
  Shop().shelves.Init();
  Shop().Open();
  const Object& page = ShopScreen::instance->GetObject();
  known = all;
  // Announces the new contents. The shop is already open and must fill its avatar shelf without
  // being opened again.
  AssetBundleManager::extended.Invoke();
  EXPECT_TRUE(page.Get("Cards/avatars/items/item_3").IsActive());
  EXPECT_EQ(Shop().shelves.ForFilms().front().item.kind, ShopItemType::Avatar);
}

TEST_F(CosmeticsTest, WatchedFilmsCountUntilTheDaysOfferEnds) {
  CosmeticShelves& shelves = Shop().shelves;
  shelves.CountFilm(shelves.ForFilms().front());
  // New contents refresh the shelves, but the offer still runs, so its count must not go back to
  // 0.
  AssetBundleManager::extended.Invoke();
  EXPECT_EQ(shelves.ForFilms().front().adWatchCount, 1);
  // Removes all other avatars from the game, so that the next free offer must contain the same avatar again.
  const int id = shelves.ForFilms().front().item.id;
  std::erase_if(Catalogues::Get().avatars, [&](const CosmeticInfo& avatar) { return avatar.id != id; });
  // Without a stored offer, Init draws a new one, as it does when the day is over. The avatar is
  // the same, so a count kept by id alone would wrongly survive.
  Preferences::SetString("free_shop_package_Avatar", "");
  shelves.Init();
  ASSERT_EQ(shelves.ForFilms().front().item.id, id);
  EXPECT_EQ(shelves.ForFilms().front().adWatchCount, 0);
}

TEST_F(CosmeticsTest, WhatIsBoughtIsWornAndLeavesTheShop) {
  for (const CosmeticKind& kind : CosmeticKind::All()) {
    // Each round starts with the same money, so that the sums below depend on a single purchase.
    Economy::SetCoin(20000);
    Economy::SetTicket(1000);
    Preferences::SetInt("VIP", 1);
    // A copy, because the item leaves the shelf when it is bought and its price is still needed
    // afterwards.
    const Cosmetic item = Shop().shelves.ForSale(kind.itemType).front();
    Shop().counter.Choose(kind.itemType, item.id);
    ASSERT_TRUE(IsAsked()) << kind.sink;
    PopupManager::instance->OnSubmit(true);
    // A price is paid either in coins or in tickets, and the other balance must stay untouched. An
    // item for 300 tickets leaves 20000 coins and 700 tickets.
    EXPECT_EQ(Economy::Coin(), 20000 - (item.ticketFee ? 0 : item.price));
    EXPECT_EQ(Economy::Ticket(), 1000 - (item.ticketFee ? item.price : 0));
    const auto own = kind.Find(item.id);
    EXPECT_TRUE(own->bought && own->selected) << kind.sink;
    EXPECT_THAT(Ids(kind.itemType), testing::Not(testing::Contains(item.id)));
  }
}

TEST_F(CosmeticsTest, FilmsAreOfferedAsSoonAsSomethingFits) {
  const auto offersAvatars = [] {
    Shop().shelves.Init();
    return Shop().shelves.ForFilms().front().item.kind == ShopItemType::Avatar;
  };
  std::vector<CosmeticInfo>& all = Catalogues::Get().avatars;
  const std::vector<CosmeticInfo> usual = all;
  // With all avatars reserved for members, none can be offered to this player.
  for (CosmeticInfo& avatar : all) avatar.vip = true;
  Preferences::SetString("free_shop_package_Avatar", "");
  EXPECT_FALSE(offersAvatars());
  all = usual;
  // The stored offer isn't cleared this time. Having found nothing before must not count as the
  // day's offer, or avatars would stay away until the next day.
  EXPECT_TRUE(offersAvatars());
}

TEST_F(CosmeticsTest, MembersPayForWhatOthersWouldHaveToWatchFilmsFor) {
  Catalogues& all = Catalogues::Get();
  for (CosmeticInfo& avatar : all.avatars) avatar.vip = avatar.video = true;
  for (CosmeticInfo& deck : all.Cards(CardSet::Uno)) deck.vip = deck.video = true;
  // Clears the stored offers, which were drawn before the catalogues changed.
  Preferences::SetString("shop_items", "");
  Preferences::SetInt("VIP", 1);
  Shop().shelves.Init();
  for (const ShopItemType kind : {ShopItemType::Avatar, ShopItemType::UnoFrontCard}) {
    ASSERT_FALSE(Ids(kind).empty());
    const int id = Ids(kind).front();
    // The sum of both balances falls whichever of them the price is taken from.
    const int money = Economy::Coin() + Economy::Ticket();
    Shop().counter.Choose(kind, id);
    PopupManager::instance->OnSubmit(true);
    EXPECT_TRUE(CosmeticKind::Of(kind).IsOwned(id));
    EXPECT_LT(Economy::Coin() + Economy::Ticket(), money);
  }
}

TEST_F(CosmeticsTest, WhatNeedsMembershipIsntAskedAboutWithoutIt) {
  // A reference into the catalogue, so the change below applies to what the counter looks up.
  CosmeticInfo& back = Catalogues::Get().Cards(CardSet::Back).back();
  back.vip = true;
  Shop().counter.Choose(ShopItemType::BackCard, back.id);
  EXPECT_FALSE(IsAsked());
  Preferences::SetInt("VIP", 1);
  Shop().counter.Choose(ShopItemType::BackCard, back.id);
  EXPECT_TRUE(IsAsked());
}

TEST_F(CosmeticsTest, ABackWhoseLooksAreMissingCanBeTakenOff) {
  ShopInfo& own = *ShopInfo::instance;
  // Card 900 is owned and selected, but the catalogue doesn't have it, as when its pack is
  // missing.
  Catalogues::Get().UnknownCards(CardSet::Back) = {.owned = {900}, .selected = 900};
  own.SelectCard(CardSet::Back, 1);
  own.SaveShopData();
  // Saving and loading again would bring card 900 back if choosing card 1 had not replaced it.
  own.LoadShopData(true);
  EXPECT_EQ(ShopInfoData::Read(Preferences::GetString("shop_info")).SelectedBackCard, 1);
}

TEST(CosmeticShelvesTest, ReadsRangesOfIds) {
  const auto range = CosmeticShelves::ReadRangeData("10-20");
  ASSERT_TRUE(range);
  EXPECT_EQ(range->StartIndex, 10);
  EXPECT_EQ(range->EndIndex, 20);
  // A range needs exactly two numbers with one dash between them; otherwise there is no result.
  for (const char* text : {"", "10", "1-2-3"}) EXPECT_FALSE(CosmeticShelves::ReadRangeData(text)) << text;
}

}  // namespace
}  // namespace veloria
