/*
 * Tests that the shop's packs bring what they promise, and that the shop's tiles show it. Most
 * tests give a pack directly with Checkout::ShopGiveItems, which takes no payment, and compare the
 * balance or the preferences before and after. The configuration test goes the whole way instead,
 * from stored JSON through the shop's lists to a question that is answered with yes. The shop's
 * lists are used in place, so the tests follow whatever packs they contain.
 */
#include "base/FindBy.h"
#include "base/Json.h"
#include "chat/packs/PreDefineChatManager.h"
#include "chat/packs/StickerHelper.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Layout.h"
#include "player/economy/VipManager.h"
#include "player/tournament/TournamentManager.h"
#include "services/settings/Configuration.h"
#include "shop/ShopManager.h"
#include "shop/ShopScreen.h"
#include "shop/borders/BorderCounter.h"
#include "shop/checkout/Checkout.h"
#include "tests/MainScene.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class PacksTest : public MainScene {
 protected:
  static ShopManager& Shop() { return *ShopManager::instance; }
};

TEST_F(PacksTest, EveryPackOfTheShopIsSoldAndBringsWhatItsTileSays) {
  // Takes the part that the kinds of packs have in common, an id and a price, so each loop below
  // has to compare only its own balance.
  const auto give = [](const ShopPack& pack, ItemType kind) {
    EXPECT_GT(pack.price, 0) << pack.id;
    EXPECT_TRUE(Checkout::ShopGiveItems(pack.id, kind)) << pack.id;
  };
  for (const CoinPackInfo& pack : Shop().coinpackInfo) {
    const int before = Economy::Coin();
    give(pack, ItemType::Coin);
    EXPECT_EQ(Economy::Coin(), before + pack.coin);
  }
  for (const TicketInfo& pack : Shop().ticketInfo) {
    const int before = Economy::Ticket();
    give(pack, ItemType::Ticket);
    EXPECT_EQ(Economy::Ticket(), before + pack.ticket);
  }
  // The ticket loop has just run, so the last of the five entries belongs to the last ticket pack.
  // An entry begins with the amount, stored as text.
  const Json grants = Json::Parse(Preferences::GetString("buyed_Ticket_count"));
  EXPECT_EQ(grants.Size(), 5u) << "the latest five";
  EXPECT_EQ(grants[4][0], Json(std::to_string(Shop().ticketInfo.back().ticket)));
  for (const DonateTicketInfo& pack : Shop().donateTicketInfo) {
    const int before = Economy::TicketDonate();
    give(pack, ItemType::DonateTicket);
    EXPECT_EQ(Economy::TicketDonate(), before + pack.ticket);
  }
  for (const LuckyInfo& pack : Shop().luckyInfo) {
    const int before = Economy::Lucky();
    give(pack, ItemType::Lucky);
    EXPECT_EQ(Economy::Lucky(), before + pack.lucky);
  }
  for (const ShopOfferPackInfo& pack : Shop().shopOfferPackInfos) {
    const int before = Economy::Coin();
    give(pack, ItemType::OfferPack);
    EXPECT_EQ(Economy::Coin(), before + pack.coin);
    EXPECT_TRUE(VipManager::VIP());
    // The box also chooses an avatar, and its id is stored here; 0 would mean that none was found.
    EXPECT_GE(Preferences::GetInt("bought_avatar"), 1) << "one that the player lacked";
  }
}

// The shop stays open while everything is granted, so the tile has to hide its two gifts by
// itself. Buying the box afterwards must leave the avatar and the back that the player wears as
// they are.
TEST_F(PacksTest, ABoxBringsNoFaceOrBackToWhoeverHasThemAll) {
  Shop().Open();
  const Object& gifts = ShopScreen::instance->offerPacks->Child(0).Get("gifts");
  EXPECT_TRUE(gifts.Get("avatar").IsActive() && gifts.Get("back").IsActive());
  for (const ShopItemType kind : {ShopItemType::Avatar, ShopItemType::BackCard}) {
    for (const Cosmetic& item : CosmeticKind::Of(kind).Items()) CosmeticKind::Of(kind).Grant(item.id);
  }
  EXPECT_FALSE(gifts.Get("avatar").IsActive() || gifts.Get("back").IsActive());
  const int face = Preferences::GetInt("avatarselected");
  const int back = Preferences::GetInt("backcardselected");
  EXPECT_TRUE(Checkout::ShopGiveItems(Shop().shopOfferPackInfos.front().id, ItemType::OfferPack));
  EXPECT_EQ(Preferences::GetInt("avatarselected"), face);
  EXPECT_EQ(Preferences::GetInt("backcardselected"), back);
}

TEST_F(PacksTest, StickersAndPhrasesAreSoldOnce) {
  // Stickers and phrases have one base class, so the same steps test both.
  for (const auto& [packs, kind] :
       {std::pair<ChatPacks*, ItemType>(&*StickerHelper::instance, ItemType::Sticker),
        std::pair<ChatPacks*, ItemType>(&*PreDefineChatManager::instance, ItemType::ChatPack)}) {
    // This list is a copy from before the purchase, and the iterator below points into it. Its
    // isBought stays false, so the test asks the manager whether the pack is bought now.
    const std::vector<ChatPack> all = packs->Packs();
    const auto pack = std::ranges::find(all, false, &ChatPack::isBought);
    ASSERT_NE(pack, all.end());
    const std::string id = std::to_string(pack->id);
    EXPECT_TRUE(Checkout::ShopGiveItems(id, kind));
    EXPECT_TRUE(packs->IsBought(pack->id));
    EXPECT_FALSE(Checkout::ShopGiveItems(id, kind)) << "the player has it";
  }
}

// The configuration writes numbers as text, so "6250" has to become 6250. The id vip_15 comes with
// 14 days on purpose of the check: the duration follows item_count and not the id.
TEST_F(PacksTest, PacksAreSoldAsTheConfigurationWritesThem) {
  const Json data = Json::Parse(R"({"shopping_center": {"shops": [{"name": "main", "steps": [
      {"id": "ticket_n_small", "name": "Small", "price": "6250", "currency": "coin",
       "rewards": [{"item": "ticket", "item_count": "50"}]},
      {"id": "vip_15", "price": "90", "currency": "ticket", "rewards": [{"item": "vip", "item_count": "14"}]}]}]}})");
  Preferences::SetString("appConfig", Json(Json::Record{{"data", data.Write()}}).Write());
  Configuration::Read();
  // The lists are filled from the configuration that was just read, so this call must come after
  // Read and before any look at a pack.
  Shop().GetShopData();
  EXPECT_EQ(Shop().ticketInfo.front().name, Words::Same("Small"));
  EXPECT_EQ(Shop().ticketInfo.front().price, 6250);
  Economy::SetTicket(100);
  Checkout::Buy("vip_15", ItemType::VIPm);
  // Buy has only asked so far. This is the player's yes, which takes 90 of the 100 tickets.
  PopupManager::instance->OnSubmit(true);
  EXPECT_EQ(Economy::Ticket(), 10);
  EXPECT_EQ(VipManager::VIP_Duration(), 14);
}

// During a tournament the second pack brings points and the first one doesn't, so their tiles
// differ in what they contain. The amounts must still stand side by side, also when the first pack
// has no name.
TEST_F(PacksTest, TheAmountsOfARowStandAtOneHeight) {
  Shop().OpenAt("Tickets");
  TournamentManager::isTournamentRunning = true;
  // This is a reference, so a changed name reaches the shop's own list, and changed then tells the
  // screen to show it.
  std::vector<DonateTicketInfo>& packs = Shop().donateTicketInfo;
  ASSERT_EQ(packs[0].tournamentPoint, 0);
  ASSERT_GT(packs[1].tournamentPoint, 0);
  for (const Words& name : {packs[0].name, Words()}) {
    packs[0].name = name;
    ShopManager::changed.Invoke();
    const Object& grid = *ShopScreen::instance->donatePacks;
    // Positions are right only after a layout, and no frame runs between the change and the
    // measurement.
    LayoutNow(ShopScreen::instance->GetObject());
    const auto height = [&](int tile) { return grid.Child(tile).Get("amount").WorldRect().y; };
    EXPECT_FLOAT_EQ(height(0), height(1)) << name.en;
  }
  // The flag is static and would otherwise stay on for the tests that follow.
  TournamentManager::isTournamentRunning = false;
}

TEST_F(PacksTest, AnUnknownPackBringsNothing) {
  const int coins = Economy::Coin();
  EXPECT_FALSE(Checkout::ShopGiveItems("no such pack", ItemType::Coin));
  EXPECT_EQ(Economy::Coin(), coins);
  EXPECT_EQ(Preferences::GetInt("purchase_count"), 0);
}

TEST_F(PacksTest, ABordersLowerPriceCountsOnlyWhenItIsLower) {
  // With a price of 1000, a discount of 800 is charged as 800. A discount of 0 means that there is
  // none, and one of 1000 changes nothing, so both leave 1000.
  for (const auto& [discount, price] : {std::pair(800, 800), std::pair(0, 1000), std::pair(1000, 1000)}) {
    EXPECT_EQ(BorderCounter::PriceOf({.price = 1000, .discount = discount}, true), price);
  }
}

}  // namespace
}  // namespace veloria
