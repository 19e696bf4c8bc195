/*
 * Checks where card faces and colour marks come from: a preference holds the number of the chosen
 * deck, and stock pictures stand in when the catalogues have nothing for it. One star picture
 * serves as the marker, so a match tells which source was used.
 */
#include "engine/platform/Preferences.h"
#include "games/cardtable/CardFaces.h"
#include "services/packs/AssetBundleManager.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

using models::KhalType;
using models::UnoColorType;

class DecksTest : public MainScene {
 protected:
  const Picture own = Picture::Named("icons/star");
  static Catalogues& All() { return Catalogues::Get(); }
};

TEST_F(DecksTest, ADeckFromAPackLiesOnTheTableAndTheUsualOneWithoutIt) {
  Preferences::SetInt("CardIndex", 101);
  const Picture usual = CardFace(5, 0);
  EXPECT_EQ(StandardDeck().Face(5), usual);
  // The preference has been 101 all along, so this new entry alone changes what index 5 gives.
  All().cardDatalet.cards.push_back({101, std::vector<Picture>(52, own)});
  EXPECT_EQ(StandardDeck().Face(5), own);
  EXPECT_NE(StandardDeck(CardSet::Shelem).Face(5), own) << "a choice of its own";
}

TEST_F(DecksTest, MarksComeFromTheDeckOrElseFromTheUsualOnes) {
  const AssetBundleManager& stock = *AssetBundleManager::Instance;
  All().unoCardInfo.push_back({.id = 50, .unoColorSprites = {{UnoColorType::Red, own}}});
  Preferences::SetInt("UnoCardIndex", 50);
  EXPECT_EQ(DeckMarks::UnoColor(UnoColorType::Red, false), own);
  // The added deck lists only unoColorSprites, so the choosing mark comes from stock even for Red.
  EXPECT_EQ(DeckMarks::UnoColor(UnoColorType::Red, true), stock.missingUnoChooseColorSprites[1].unoSprite);

  // Taken by reference, so the assignment below replaces the list in the shared instance.
  auto& shelems = AssetBundleManager::Instance->missingShelemColorSprites;
  shelems = {{KhalType::Del, own}};
  Preferences::SetInt("ShelemCardIndex", 0);
  EXPECT_EQ(DeckMarks::Khal(CardSet::Shelem, KhalType::Del), stock.missingKhalSprites[0].khalSprite);
  Preferences::SetInt("ShelemCardIndex", 999);
  EXPECT_EQ(DeckMarks::Khal(CardSet::Shelem, KhalType::Del), own) << "no deck at all has Shelem's own";
}

}  // namespace
}  // namespace veloria
