#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <vector>

namespace veloria::rules::uno {

enum class Color : std::uint8_t { Yellow, Red, Green, Blue, Black };

// The values of the special cards, which follow the numbers 1 to 9. Cards that change the color and +4 cards are Black.
inline constexpr std::uint8_t switchTurn = 10, plusTwo = 11, ban = 12, changeColor = 13, plusFour = 14;

// One of the 52 cards of the game. The deck has 13 cards for each color: 1 to 9, Switch, +2, Ban, and one Black card.
struct Card {
  Color color = Color::Yellow;
  std::uint8_t value = 1;
  std::uint8_t index = 0;  // the card's place in the unshuffled deck, by which equal Black cards are told apart

  constexpr int Index() const { return index; }
  static constexpr Card At(int index) {
    const auto place = static_cast<std::uint8_t>(index);
    if (index % 13 < 12) return {static_cast<Color>(index / 13), static_cast<std::uint8_t>(index % 13 + 1), place};
    return {Color::Black, index < 26 ? changeColor : plusFour, place};
  }

  auto operator<=>(const Card&) const = default;
};

using Cards = std::vector<Card>;

// Writes a card in a few letters, for logs and tests: "R7" is the red seven, "RS" a Switch, "RB" a Ban, "R+2" a +2,
// "KC" a Black card that changes the color, and "K+4" a +4.
std::string ToString(Card card);

}  // namespace veloria::rules::uno
