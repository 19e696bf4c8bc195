#pragma once

#include <array>
#include <bit>

#include "games/rules/Trump.h"

namespace veloria::rules {

// A set of cards in one number, for players who think through thousands of hands. Each suit has 16 bits, and of two
// cards of a suit the one that wins has the higher bit. So a card's place depends on what was named as trump.
using CardBits = std::uint64_t;

constexpr int PlaceOf(Card card, Trump trump) { return 16 * static_cast<int>(card.suit) + GetValue(card, trump); }
constexpr CardBits BitAt(int place) { return CardBits{1} << place; }
constexpr CardBits SuitBits(int suit) { return CardBits{0xFFFF} << 16 * suit; }
CardBits BitsOf(const Cards& cards, Trump trump);

// The places of the lowest and the highest card in a set of cards of one suit.
constexpr int Lowest(CardBits cards) { return std::countr_zero(cards); }
constexpr int Highest(CardBits cards) { return 63 - std::countl_zero(cards); }
// The cards of a place's suit that are higher than the one at this place.
constexpr CardBits Above(CardBits cards, int place) {
  return cards & SuitBits(place / 16) & ~(BitAt(place) | (BitAt(place) - 1));
}

// The places of a card with the lowest, and of one with the highest rank in a set of cards of any suits.
int LowestRank(CardBits cards);
int HighestRank(CardBits cards);

// How the cards of a deck rank in a hand, and what they bring.
struct DeckBits {
  // `pointsOf` tells what a card brings to the team that takes it.
  DeckBits(Trump trump, int (*pointsOf)(Card));

  CardBits all = 0;
  CardBits trumps = 0;
  CardBits gifts = 0;  // cards that bring points but seldom win a trick, such as tens: players give them to partners
  std::array<std::uint8_t, 64> points{};  // the points of each card, by its place
};

}  // namespace veloria::rules
