#include "games/rules/HiddenCards.h"

#include <numeric>

namespace veloria::rules {

HiddenCards::HiddenCards(const TrickView& view) {
  const CardBits hidden = BitsOf(view.Unseen(), *view.table.trump);
  for (int suit = 0; suit < suitCount; ++suit) suits_[suit].cards = hidden & SuitBits(suit);

  sizes_[aside] = std::popcount(hidden);
  for (int seat = 0; seat < view.table.seats; ++seat) {
    if (seat == view.seat) continue;
    sizes_[seat] = view.HandSize(seat);
    sizes_[aside] -= sizes_[seat];
    const auto voids = view.VoidsOf(seat);
    for (int suit = 0; suit < suitCount; ++suit) suits_[suit].isVoid[seat] = voids[suit];
  }

  // Whoever puts cards away before the play keeps their trumps, so these are in the others' hands while there is room.
  // In a game for two, half of the deck lies aside from the beginning.
  if (view.table.seats > 2 && *view.table.trump < Trump::Saras) {
    HiddenSuit& trumps = suits_[static_cast<int>(*view.table.trump)];
    int places = 0;
    for (int seat = 0; seat < view.table.seats; ++seat) places += trumps.isVoid[seat] ? 0 : sizes_[seat];
    trumps.isVoid[aside] = places >= std::popcount(trumps.cards);
  }

  // Suits with hardly more places than cards are dealt first. Otherwise cards of other suits would take these places.
  std::ranges::sort(suits_, {}, [&](const HiddenSuit& suit) {
    int spare = -std::popcount(suit.cards);
    for (int owner = 0; owner < owners; ++owner) spare += suit.isVoid[owner] ? 0 : sizes_[owner];
    return spare;
  });
}

std::array<CardBits, 4> HiddenCards::Deal(Random& random) const {
  // Once in a while hardly any deal is possible. A long search for one isn't worth the time, so at last the cards are
  // dealt as if nobody had run out of a suit.
  constexpr int mostTries = 1000;
  std::array<CardBits, owners> hands;
  for (int tries = 0; !TryToDeal(hands, tries < mostTries, random);) ++tries;
  return {hands[0], hands[1], hands[2], hands[3]};
}

bool HiddenCards::TryToDeal(std::array<CardBits, owners>& hands, bool heedsVoids, Random& random) const {
  hands = {};
  std::array<int, owners> free = sizes_;
  for (const HiddenSuit& suit : suits_) {
    std::array<int, owners> open = free;
    for (int owner = 0; owner < owners; ++owner) {
      if (heedsVoids && suit.isVoid[owner]) open[owner] = 0;
    }
    int places = std::accumulate(open.begin(), open.end(), 0);
    if (places < std::popcount(suit.cards)) return false;
    for (CardBits left = suit.cards; left; left &= left - 1) {
      int owner = 0;
      for (int at = random.Range(0, places--); at >= open[owner]; ++owner) at -= open[owner];
      --open[owner];
      --free[owner];
      hands[owner] |= BitAt(Lowest(left));
    }
  }
  return true;
}

}  // namespace veloria::rules
