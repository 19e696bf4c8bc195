#pragma once

#include "games/rules/Card.h"

namespace veloria::rules {

// Decides how the cards of a hand rank: a trump suit, numbered as in `Suit`, or one of four modes without trumps.
enum class Trump : std::uint8_t {
  Del,
  Pik,
  Gishniz,
  Khesht,
  Saras = 100,  // no suit is trump, and the Ace is the lowest card
  Naras,        // no suit is trump; the 2 is the highest card, and the Ace the lowest
  ANaras,       // no suit is trump; the Ace is the highest card, then the 2, then the 3 and so on
  ASaras,       // no suit is trump, and the cards rank as usual, with the Ace as the highest one
};

constexpr bool IsTrump(Card card, Trump trump) { return static_cast<int>(card.suit) == static_cast<int>(trump); }

// The rank of a card within its suit, from 2 to 14. The highest rank wins.
constexpr int GetValue(Card card, Trump trump) {
  switch (trump) {
    case Trump::Saras:
      return card.value == ace ? 2 : card.value + 1;
    case Trump::Naras:
      return 16 - card.value;
    case Trump::ANaras:
      return card.value == ace ? ace : 15 - card.value;
    default:
      return card.value;
  }
}

// The suit whose cards have the greatest sum, where each card counts its value and `each`. The higher `each` is, the
// better is a long suit of low cards.
Suit BestSuit(const Cards& hand, int each);

std::string ToString(Trump trump);

}  // namespace veloria::rules
