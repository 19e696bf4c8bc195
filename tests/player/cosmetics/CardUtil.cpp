/*
 * Checks that what a player owns survives being saved and loaded, including things that the
 * catalogue here doesn't know. ShopInfo grants things and writes the record "shop_info"; loading
 * the main scene or calling LoadShopData brings it back. Broken records must still leave a usable
 * set.
 */
#include "player/cosmetics/CardUtil.h"

#include "base/Json.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/cosmetics/ShopInfo.h"
#include "services/packs/AssetBundleManager.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class CosmeticsTest : public MainScene {};

TEST_F(CosmeticsTest, WhatIsOwnedButNotHereIsShownAsMissing) {
  EXPECT_EQ(CardPicture(CardSet::Back, 900), AssetBundleManager::instance->missingCard);
  ShopInfo::instance->GrantAvatar(700);
  EXPECT_FALSE(AvatarUtil::HaveThisAvatar(700));
  // The id is remembered apart from the known avatars, so ownership isn't lost.
  EXPECT_EQ(Catalogues::Get().unknownAvatars.owned, std::vector{700});
}

TEST_F(CosmeticsTest, WhatAPlayerOwnsComesBackFromTheRecord) {
  ShopInfo& own = *ShopInfo::instance;
  own.GrantAvatar(12);
  own.GrantCard(CardSet::Hokm, 5);
  own.GrantCard(CardSet::Back, 900);
  own.GrantBorder(2);
  AvatarUtil::GetAvatarById(4)->bought = false;
  // Has to come before SaveShopData, which must carry over the ids it doesn't know rather than
  // write a record without them.
  Preferences::SetString("shop_info", R"({"LBB":[99],"SPB":[999]})");  // written by a version that knows more things
  own.SaveShopData();
  const std::string stored = Preferences::GetString("shop_info");

  // The new scene has a ShopInfo of its own, so instance must be asked again from here on; the
  // reference own belongs to the old one.
  world.LoadScene("Scenes/MainGame");
  Run(0.1);
  EXPECT_TRUE(AvatarUtil::GetAvatarById(12)->bought);
  EXPECT_TRUE(AvatarUtil::GetAvatarById(12)->selected);
  EXPECT_FALSE(AvatarUtil::GetAvatarById(4)->bought) << "a first one that was removed stays away";
  EXPECT_EQ(ShopInfo::DrawnCard(CardSet::Hokm), 5);
  EXPECT_EQ(Catalogues::Get().UnknownCards(CardSet::Back).owned, std::vector{900});
  EXPECT_TRUE(ShopInfo::instance->borderInfos[2].bought);
  ShopInfo::instance->SaveShopData();
  // Saving what was just loaded must not change the list.
  EXPECT_EQ(Json::Parse(Preferences::GetString("shop_info"))["AB"], Json::Parse(stored)["AB"]);
  // The unknown 99 keeps its place in front, and the granted 2 comes after it.
  EXPECT_EQ(ShopInfoData::Read(Preferences::GetString("shop_info")).PurchasedBorders, (std::vector{99, 2}));
  EXPECT_EQ(ShopInfoData::Read(Preferences::GetString("shop_info")).PurchaseStickers, (std::vector{999, 0}));
}

TEST_F(CosmeticsTest, ABrokenOrOldRecordLeavesEverybodyTheFirstCards) {
  // One value is a number and most lists are missing, which older or damaged records may look
  // like.
  Preferences::SetString("shop_info", R"({"AB":[1],"AS":1})");
  ShopInfo::instance->LoadShopData(false);
  EXPECT_EQ(ShopInfo::DrawnCard(CardSet::Uno), 0);
  EXPECT_EQ(ShopInfoData::Read(Preferences::GetString("shop_info")).PurchasedUnoCards, std::vector{0});

  Preferences::SetString("shop_info", "no record");
  ShopInfo::instance->LoadShopData(false);
  ShopInfo::instance->SaveShopData();
  EXPECT_EQ(ShopInfoData::Read(Preferences::GetString("shop_info")).SelectedAvatar, 1);
}

}  // namespace
}  // namespace veloria
