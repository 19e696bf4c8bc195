#pragma once

#include "rules/Card.h"

namespace veloria::rules {

// What rules a hand: a trump suit (numbered like the suits), or a mode without trumps that ranks the cards its own way.
enum class Trump : std::uint8_t {
  Del,
  Pik,
  Gishniz,
  Khesht,
  Saras = 100,  // the Ace is lowest
  Naras,        // the 2 is highest, the Ace lowest
  ANaras,       // the 2 is highest after the Ace
  ASaras,       // the usual order
};

constexpr bool IsTrump(Card card, Trump trump) { return static_cast<int>(card.suit) == static_cast<int>(trump); }

// The card's rank within its suit, 2 to 14; the highest wins.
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

std::string ToString(Trump trump);

}  // namespace veloria::rules
