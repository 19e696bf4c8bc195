/*
 * Checks that dice and souvenirs can be looked up by ids that the catalogue may lack. The
 * catalogue is reached by reference, so the tests change the one that the lookups read. Souvenirs
 * take their price and state from the configuration's steps, matched by id.
 */
#include "player/cosmetics/CosmeticsUtil.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/cosmetics/Souvenirs.h"
#include "services/packs/AssetBundleManager.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class LookupsTest : public MainScene {};

TEST_F(LookupsTest, MissingDiceAreThrownAsTheFirstOne) {
  std::vector<Object3dProductData>& all = Catalogues::Get().DicesData;
  EXPECT_EQ(CosmeticsUtil::GetDiceWithId(3, true)->id, 3);
  EXPECT_EQ(CosmeticsUtil::GetDiceWithId(42, true)->id, 0);
  EXPECT_FALSE(CosmeticsUtil::HasThisDice(42));
  EXPECT_EQ(CosmeticsUtil::GetDiceSpriteById(42), AssetBundleManager::instance->missingDiceIcon);

  // From now on the dice count as owned, though a lookup for throwing still gives number 0.
  all.push_back(CosmeticsUtil::CreateNewMissingDice(42));
  EXPECT_EQ(ShopInfo::instance->selectedDiceId, 42);
  EXPECT_TRUE(CosmeticsUtil::HasThisDice(42));
  EXPECT_EQ(CosmeticsUtil::GetDiceWithId(42, true)->id, 0) << "its looks aren't here";
  all.clear();
  // With the list empty there is no first one to fall back on, and the answer is null.
  EXPECT_FALSE(CosmeticsUtil::GetDiceWithId(42, true));
}

TEST_F(LookupsTest, SouvenirsFollowTheRecord) {
  // All values are text, as the configuration delivers them, and the step's name serves as the
  // souvenir's id.
  const auto step = [](const char* id, const char* price, const char* enable, const char* left) {
    return Challenge::Step{
        .name = id,
        .price = price,
        .win_conditions = std::vector<Challenge::Item>{{"enable", enable}, {"remaining_cap", left}, {"name_en", id}}};
  };
  std::vector<AssetBundlePack::Souvenir>& all = Catalogues::Get().souvenirsData;
  all = {{.id = 1, .maxCap = 9}, {.id = 2}, {.id = 0}};
  // 77 isn't in the catalogue and "rose" is no number; neither may touch souvenir 0, whose price
  // would otherwise become 8.
  SouvenirManager::LoadSouvenirInfos({.steps = {step("1", "5", "1", "0"), step("2", "7", "2", "4"),
                                                step("77", "7", "1", "4"), step("rose", "8", "1", "4")}});
  // Souvenir 2 has 4 left and 1 has none, so loading turns their order round. That is why the
  // checks below go by id and not by index.
  EXPECT_EQ(all[0].id, 2) << "those that are left come first";
  EXPECT_FALSE(all[0].enable);
  // A copy, so that the next loading, which may sort the list again, can't change it.
  const AssetBundlePack::Souvenir first = SouvenirUtil::GetSouvenirById(1);
  EXPECT_TRUE(first.enable);
  EXPECT_EQ(first.price, 5);
  EXPECT_EQ(first.maxCap, 9);
  EXPECT_EQ(SouvenirUtil::GetSouvenirById(0).price, 0) << "an id that is no number means none";
  // If the configuration contains a price that isn't a number, the souvenir keeps its old price.
  SouvenirManager::LoadSouvenirInfos({.steps = {step("1", "much", "2", "9")}});
  // Souvenir 2 came out switched off with the same "2" above, yet 1 stays on here: its state, too,
  // has outlived the step with the unreadable price.
  EXPECT_TRUE(SouvenirUtil::GetSouvenirById(1).enable);

  // An unknown id still gets an answer that can be shown: it carries the id asked for and the icon
  // for missing ones.
  const AssetBundlePack::Souvenir unknown = SouvenirUtil::GetSouvenirById(99);
  EXPECT_EQ(unknown.id, 99);
  EXPECT_FALSE(unknown.enable);
  EXPECT_EQ(unknown.sprite, AssetBundleManager::instance->missingSouvenirIcon);
}

}  // namespace
}  // namespace veloria
