/*
 * Checks which picture a deck of cards shows when the chosen deck lacks it or doesn't exist.
 * `AddDeck` puts a deck into the catalogue, and the preferences or `Wear` choose it by its id. The
 * table's deck then answers with its own picture or falls back to a usual one. The star in `own`
 * marks what a test has put in.
 */
#include "engine/platform/Preferences.h"
#include "games/table/cards/CardFaces.h"
#include "services/packs/AssetBundleManager.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

using models::KhalType;
using models::UnoColorType;

class DecksTest : public MainScene {
 protected:
  const Picture own = Picture::Named("icons/star");
  static CosmeticInfo& AddDeck(CardSet set, int id) {
    CosmeticInfo& deck = Catalogues::Get().Cards(set).emplace_back();
    deck.id = id;
    return deck;
  }
};

TEST_F(DecksTest, ADeckFromAPackLiesOnTheTableAndTheUsualOneWithoutIt) {
  Preferences::SetInt("CardIndex", 101);
  const Picture usual = CardFace(5, 0);
  EXPECT_EQ(StandardDeck().Face(5), usual);
  AddDeck(CardSet::Hokm, 101).faces.assign(52, own);
  EXPECT_EQ(StandardDeck().Face(5), own);
  EXPECT_NE(StandardDeck(CardSet::Shelem).Face(5), own) << "a choice of its own";
}

TEST_F(DecksTest, MarksComeFromTheDeckOnTheTableOrElseFromTheUsualOnes) {
  const AssetBundleManager& stock = *AssetBundleManager::instance;
  AddDeck(CardSet::Uno, 50).unoColorSprites = {{UnoColorType::Red, own}};
  Preferences::SetInt("UnoCardIndex", 50);
  // The added deck has a red mark only for ordinary use, so the one for choosing a colour still
  // comes from the stock.
  CardDeck uno = WornDeck(CardSet::Uno, &CardFace);
  EXPECT_EQ(uno.UnoColor(UnoColorType::Red, false), own);
  EXPECT_EQ(uno.UnoColor(UnoColorType::Red, true), stock.missingUnoChooseColorSprites[1].unoSprite);
  uno.Wear(0);
  EXPECT_EQ(uno.UnoColor(UnoColorType::Red, false), stock.missingUnoColorSprites[1].unoSprite)
      << "the deck of a watched table, whatever the spectator wears";

  AddDeck(CardSet::Hokm, 50).khalSprites = {{KhalType::Del, own}};
  CardDeck hokm = StandardDeck();
  hokm.Wear(50);
  EXPECT_EQ(hokm.SuitMark(0), own);
  EXPECT_EQ(hokm.SuitMark(1), stock.missingKhalSprites[1].khalSprite) << "it names only one";

  auto& shelems = AssetBundleManager::instance->missingShelemColorSprites;
  shelems = {{KhalType::Del, own}};
  CardDeck shelem = StandardDeck(CardSet::Shelem);
  // Deck 0 gets the general mark, although the stock now has one for Shelem. An id without a deck
  // gets Shelem's mark instead.
  shelem.Wear(0);
  EXPECT_EQ(shelem.Khal(KhalType::Del), stock.missingKhalSprites[0].khalSprite);
  shelem.Wear(999);
  EXPECT_EQ(shelem.Khal(KhalType::Del), own) << "no deck at all has Shelem's own";
}

}  // namespace
}  // namespace veloria
