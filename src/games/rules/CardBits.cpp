/*
 * Turns lists of cards into bit sets and compares ranks across suits.
 */
#include "games/rules/CardBits.h"

namespace veloria::rules {
namespace {

constexpr CardBits lowestOfEachSuit = 0x0001'0001'0001'0001;

// The ranks that occur in a set, as the bits of a single suit.
CardBits RanksIn(CardBits cards) {
  cards |= cards >> 32;
  return (cards | cards >> 16) & SuitBits(0);
}

}  // namespace

CardBits BitsOf(const Cards& cards, Trump trump) {
  CardBits bits = 0;
  for (const Card card : cards) bits |= BitAt(PlaceOf(card, trump));
  return bits;
}

// Shifts the mask to the lowest rank and takes the first suit that has it: places 5 and 18 have
// ranks 5 and 2, the mask covers 2, 18, 34 and 50, so the result is 18. The set must not be empty,
// or the shift would be by 64.
int LowestRank(CardBits cards) { return Lowest(cards & lowestOfEachSuit << Lowest(RanksIn(cards))); }
int HighestRank(CardBits cards) { return Lowest(cards & lowestOfEachSuit << Highest(RanksIn(cards))); }

DeckBits::DeckBits(Trump trump, int (*pointsOf)(Card)) : all(BitsOf(FullDeck(), trump)) {
  // From Saras on there is no trump suit, and the set stays empty.
  if (trump < Trump::Saras) trumps = all & SuitBits(static_cast<int>(trump));
  for (const Card card : FullDeck()) {
    const int place = PlaceOf(card, trump);
    points[place] = static_cast<std::uint8_t>(pointsOf(card));
    if (points[place] > 0 && card.value != ace) gifts |= BitAt(place);
  }
}

}  // namespace veloria::rules
