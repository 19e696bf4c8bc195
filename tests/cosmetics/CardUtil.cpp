/*
 * Checks how cards and avatars are looked up by game and number, what is shown for owned items
 * that the catalogues lack, and how ownership passes through the stored record. ShopInfo grants
 * items, writes them to the preferences and reads them back, and the lookups then show the result.
 * Numbers such as 900 and 700 serve as items without an entry of their own.
 */
#include "cosmetics/CardUtil.h"

#include "base/Json.h"
#include "cosmetics/AvatarUtil.h"
#include "player/PresentGame.h"
#include "services/packs/AssetBundleManager.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

using models::MapType;

class CosmeticsTest : public MainScene {
 protected:
  // The current game is static and would otherwise carry over into the next test.
  ~CosmeticsTest() override { PresentGame::map = MapType::None; }
  static const Picture& Missing() { return AssetBundleManager::Instance->missingCard; }
};

TEST_F(CosmeticsTest, EveryGameHasItsOwnCards) {
  // The same number can lead to another card in another game: 3 gives card 14 in HokmThree.
  const std::pair<MapType, int> cases[] = {{MapType::Hokm, 3}, {MapType::HokmThree, 14}, {MapType::Shelem, 3}};
  for (const auto& [map, id] : cases) EXPECT_EQ(UnoCardUtil::HasThisCard(map, 3)->id, id) << static_cast<int>(map);
  EXPECT_TRUE(UnoCardUtil::HasThisCard(MapType::Mafia, 7)->frontSprites.empty());
  EXPECT_THROW(UnoCardUtil::HasThisCard(MapType::ClanWars, 7), Error);
  EXPECT_THROW(UnoCardUtil::HasThisNewCard(MapType::ClanWars, 7), Error);

  EXPECT_EQ(FrontCardUtil::HasThisCard(3, true)->id, 3);
  // The front card lookup takes no game as an argument but follows the current one, so the same
  // call now gives 14.
  PresentGame::map = MapType::HokmThree;
  EXPECT_EQ(FrontCardUtil::HasThisCard(3, true)->id, 14);
}

TEST_F(CosmeticsTest, WhatIsOwnedButNotHereIsShownAsMissing) {
  EXPECT_EQ(BackCardUtil::GetBackCardSpriteById(900), Missing());
  BackCardUtil::InitBackCard(900, true);
  EXPECT_TRUE(BackCardUtil::HasThisNewCard(900)->backCardBought);
  EXPECT_EQ(BackCardUtil::HasThisNewCard(900)->backCardSprite, Missing());
  // An owned card without a catalogue entry is found by HasThisNewCard alone.
  EXPECT_FALSE(BackCardUtil::HasThisCard(900));

  ShopInfo::instance->GrantAvatar(700);
  EXPECT_FALSE(AvatarUtil::HaveThisAvatar(700));
  // A granted avatar that isn't in the catalogue gets the index just past the last listed one,
  // while one that was never granted gets -1.
  EXPECT_EQ(AvatarUtil::GetAvatarIndex(700), static_cast<int>(Catalogues::Get().avatarInfo.size()));
  EXPECT_EQ(AvatarUtil::GetAvatarIndex(701), -1);
}

TEST_F(CosmeticsTest, WhatAPlayerOwnsComesBackFromTheRecord) {
  ShopInfo& own = *ShopInfo::instance;
  own.GrantAvatar(12);
  own.GrantCard(CardSet::Hokm, 5);
  own.GrantCard(CardSet::Back, 900);
  own.GrantBorder(2);
  AvatarUtil::GetAvatarById(4)->bought = false;
  // Saving must merge with the record already there. The unknown 99 and 999 stay in front of the
  // player's own entries, giving {99, 2} and {999, 0} below.
  Preferences::SetString("shop_info", R"({"LBB":[99],"SPB":[999]})");  // by a version that knows more
  own.SaveShopData();
  const std::string stored = Preferences::GetString("shop_info");

  world.LoadScene("Scenes/MainGame");
  Run(0.1);
  EXPECT_TRUE(AvatarUtil::GetAvatarById(12)->bought);
  EXPECT_TRUE(AvatarUtil::GetAvatarById(12)->selected);
  EXPECT_FALSE(AvatarUtil::GetAvatarById(4)->bought) << "a first one that was removed stays away";
  EXPECT_EQ(FrontCardUtil::GetSelectedCard()->id, 5);
  EXPECT_TRUE(BackCardUtil::HasThisNewCard(900));
  EXPECT_TRUE(ShopInfo::instance->borderInfos[2].bought);
  ShopInfo::instance->SaveShopData();
  // Loading and saving again must neither lose nor repeat an avatar.
  EXPECT_EQ(Json::Parse(Preferences::GetString("shop_info"))["AB"], Json::Parse(stored)["AB"]);
  EXPECT_EQ(ShopInfoData::Read(Preferences::GetString("shop_info")).PurchasedBorders, (std::vector{99, 2}));
  EXPECT_EQ(ShopInfoData::Read(Preferences::GetString("shop_info")).PurchaseStickers, (std::vector{999, 0}));
}

TEST_F(CosmeticsTest, ABrokenOrOldRecordLeavesEverybodyTheFirstCards) {
  Preferences::SetString("shop_info", R"({"AB":[1],"AS":1})");
  ShopInfo::instance->LoadShopData(false);
  EXPECT_EQ(UnoCardUtil::GetSelectedUnoCard()->id, 0);
  // Nothing was saved explicitly, so loading itself must have written the first card into the
  // record.
  EXPECT_EQ(ShopInfoData::Read(Preferences::GetString("shop_info")).PurchasedUnoCards, std::vector{0});

  Preferences::SetString("shop_info", "no record");
  ShopInfo::instance->LoadShopData(false);
  ShopInfo::instance->SaveShopData();
  EXPECT_EQ(ShopInfoData::Read(Preferences::GetString("shop_info")).SelectedAvatar, 1);
}

}  // namespace
}  // namespace veloria
