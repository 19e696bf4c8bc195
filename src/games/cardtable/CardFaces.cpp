/*
 * Finds the pictures of a deck: faces from a downloaded pack, and marks of suits and colours from
 * the deck's catalogue entry or, failing that, from the usual stock. WornDeck builds a deck and
 * lets Wear set `skin` and `pictures` together. Marks are looked up on each call by `set` and
 * `skin`, so they follow a later Wear.
 */
#include "games/cardtable/CardFaces.h"

#include "base/FindBy.h"
#include "cosmetics/ShopInfo.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

namespace {

// The catalogue's entry of a deck; null when it isn't on this device.
const CardInfo* InfoOf(const CardDeck& deck) {
  return FindBy(Catalogues::Get().Cards(deck.set), &CardInfo::id, deck.skin);
}

// Gives an empty picture when the list has no mark for this suit.
Picture MarkOf(const std::vector<KhalSprite>& marks, models::KhalType khal) {
  const KhalSprite* mark = FindBy(marks, &KhalSprite::khalType, khal);
  return mark ? mark->khalSprite : Picture();
}

}  // namespace

void CardDeck::Wear(int id) {
  skin = id;
  const CardDatalet& all = Catalogues::Get().cardDatalet;
  const auto& downloaded = set == CardSet::Uno          ? all.unoCards
                           : set == CardSet::FourStones ? all.fourStonesCards
                           : set == CardSet::Shelem     ? all.shelemCards
                                                        : all.cards;
  // An id that was not downloaded leaves `pictures` empty, so Face falls back to the deck's `face`
  // function for each index.
  const auto* const cards = FindBy(downloaded, &CardDatalet::CardList::CardListId, id);
  pictures = cards ? cards->CardIcons : std::vector<Picture>();
}

CardDeck WornDeck(CardSet set, Picture (*face)(int index, int skin)) {
  CardDeck deck{.face = face, .set = set};
  deck.Wear(ShopInfo::DrawnCard(set));
  return deck;
}

Picture CardDeck::Khal(models::KhalType khal) const {
  const AssetBundleManager& stock = *AssetBundleManager::Instance;
  const CardInfo* info = InfoOf(*this);
  // An entry with marks of its own settles the matter: if this suit is missing among them, the
  // result is empty and the stock is not asked.
  if (info && !info->khalSprites.empty()) return MarkOf(info->khalSprites, khal);
  if (set == CardSet::FourStones) return MarkOf(stock.missingFourStonesColorSprites, khal);
  // Shelem's own stock serves a deck without a catalogue entry; a Shelem deck with an entry but no
  // marks gets the common ones.
  const bool isShelemsOwn = set == CardSet::Shelem && !info;
  return MarkOf(isShelemsOwn ? stock.missingShelemColorSprites : stock.missingKhalSprites, khal);
}

Picture CardDeck::UnoColor(models::UnoColorType color, bool isForChooser) const {
  const AssetBundleManager& stock = *AssetBundleManager::Instance;
  const CardInfo* info = InfoOf(*this);
  const auto own = isForChooser ? &CardInfo::unoChooseColorSprites : &CardInfo::unoColorSprites;
  const auto& usual = isForChooser ? stock.missingUnoChooseColorSprites : stock.missingUnoColorSprites;
  const auto& marks = info && !(info->*own).empty() ? info->*own : usual;
  const UnoColorSprite* mark = FindBy(marks, &UnoColorSprite::unoColorType, color);
  return mark ? mark->unoSprite : Picture();
}

}  // namespace veloria
