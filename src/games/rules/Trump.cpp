/*
 * Picks a hand's strongest suit and gives trumps their names.
 */
#include "games/rules/Trump.h"

#include <algorithm>
#include <array>

namespace veloria::rules {

Suit BestSuit(const Cards& hand, int each) {
  std::array<int, suitCount> sums{};
  // With `each` at 0, the values 13 and 12 (25) beat 2, 3, 4 and 5 (14); with 6, they lose by 37
  // to 38.
  for (Card card : hand) sums[static_cast<int>(card.suit)] += card.value + each;
  return static_cast<Suit>(std::ranges::max_element(sums) - sums.begin());
}

std::string ToString(Trump trump) {
  constexpr const char* suits[] = {"Del", "Pik", "Gishniz", "Khesht"};
  constexpr const char* modes[] = {"Saras", "Naras", "ANaras", "ASaras"};
  return trump < Trump::Saras ? suits[static_cast<int>(trump)]
                              : modes[static_cast<int>(trump) - static_cast<int>(Trump::Saras)];
}

}  // namespace veloria::rules
