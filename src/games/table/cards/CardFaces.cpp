/*
 * Finds the pictures for cards, suits and Uno colours in the look that the player has chosen. A
 * `CardDeck` carries its shop group `set` and its `skin`, and the lookups here use this pair to
 * find the deck's catalogue entry again, so both must be right before a picture is asked for.
 * Marks come from the entry first and otherwise from the standard pictures of the
 * `AssetBundleManager`, which must exist by then.
 */
#include "games/table/cards/CardFaces.h"

#include <ranges>

#include "base/FindBy.h"
#include "engine/draw/Image.h"
#include "games/rules/Card.h"
#include "player/cosmetics/ShopInfo.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

namespace {

// Finds a card deck in the catalogue; null when the deck isn't on this device.
const CosmeticInfo* InfoOf(const CardDeck& deck) {
  return FindBy(Catalogues::Get().Cards(deck.set), &CosmeticInfo::id, deck.skin);
}

// Finds the picture that a card deck has for this suit or colour. Some decks have pictures for only a few suits; if a
// deck has two pictures for one suit, the later one is used.
template <typename Mark, typename Kind>
const Mark* FindMark(const std::vector<Mark>* own, const std::vector<Mark>& usual, Kind Mark::* kind, Kind wanted) {
  const auto find = [&](const std::vector<Mark>& marks) {
    const auto latestFirst = std::views::reverse(marks);
    return FindBy(latestFirst, kind, wanted);
  };
  // The standard marks are used both when there is no catalogue entry and when the entry merely
  // lacks this one mark. The result is null if neither has it, and callers then return an empty
  // picture.
  const Mark* mark = own ? find(*own) : nullptr;
  return mark ? mark : find(usual);
}

}  // namespace

void CardDeck::Wear(int id) {
  // Must come before `InfoOf`, which reads `skin`. Without an entry `pictures` becomes empty, and
  // `Face` then draws every card through the function `face`.
  skin = id;
  const CosmeticInfo* const info = InfoOf(*this);
  pictures = info ? info->faces : std::vector<Picture>();
}

CardDeck WornDeck(CardSet set, Picture (*face)(int index, int skin)) {
  CardDeck deck{.face = face, .set = set};
  deck.Wear(ShopInfo::DrawnCard(set));
  return deck;
}

Picture CardDeck::Khal(models::KhalType khal) const {
  const AssetBundleManager& stock = *AssetBundleManager::instance;
  const CosmeticInfo* info = InfoOf(*this);
  // Shelem has its own standard marks only while its deck isn't in the catalogue. Once the deck is
  // found, missing marks come from the general list.
  const auto& usual = set == CardSet::FourStones        ? stock.missingFourStonesColorSprites
                      : set == CardSet::Shelem && !info ? stock.missingShelemColorSprites
                                                        : stock.missingKhalSprites;
  const KhalSprite* mark = FindMark(info ? &info->khalSprites : nullptr, usual, &KhalSprite::khalType, khal);
  return mark ? mark->khalSprite : Picture();
}

Picture CardDeck::SuitMark(int suit) const {
  using models::KhalType;
  // The order of this array is the mapping from suit numbers, so suit 1 gives `Pik`. A number
  // outside 0 to 3 makes `at` throw.
  constexpr std::array marks = {KhalType::Del, KhalType::Pik, KhalType::Gishniz, KhalType::Khesht};
  return Khal(marks.at(static_cast<std::size_t>(suit)));
}

void CardDeck::MarkSuits(const Object& picker) const {
  constexpr std::array suits = {"heart", "spade", "club", "diamond"};
  for (int suit = 0; suit < rules::suitCount; ++suit) {
    picker.Get(suits[static_cast<std::size_t>(suit)]).FindBelow<Image>()->picture = SuitMark(suit);
  }
}

Picture CardDeck::UnoColor(models::UnoColorType color, bool isForChooser) const {
  const AssetBundleManager& stock = *AssetBundleManager::instance;
  const CosmeticInfo* info = InfoOf(*this);
  const auto own = isForChooser ? &CosmeticInfo::unoChooseColorSprites : &CosmeticInfo::unoColorSprites;
  const auto& usual = isForChooser ? stock.missingUnoChooseColorSprites : stock.missingUnoColorSprites;
  const UnoColorSprite* mark = FindMark(info ? &(info->*own) : nullptr, usual, &UnoColorSprite::unoColorType, color);
  return mark ? mark->unoSprite : Picture();
}

}  // namespace veloria
