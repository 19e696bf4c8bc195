#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <vector>

#include "base/Random.h"

namespace veloria::rules {

// Hearts, spades, clubs and diamonds, in the order of the deck.
enum class Suit : std::uint8_t { Del, Pik, Gishniz, Khesht };

inline constexpr int suitCount = 4;
inline constexpr int deckSize = 52;
inline constexpr std::uint8_t jack = 11, queen = 12, king = 13, ace = 14;

// One of 52 cards. Cards are ordered as in the unshuffled deck: suit by suit, each from 2 to the Ace.
struct Card {
  Suit suit = Suit::Del;
  std::uint8_t value = 2;

  // The card's place in the unshuffled deck, 0 to 51. Saved games and messages name a card by this number.
  constexpr int Index() const { return static_cast<int>(suit) * 13 + value - 2; }
  static constexpr Card At(int index) {
    return {static_cast<Suit>(index / 13), static_cast<std::uint8_t>(index % 13 + 2)};
  }

  auto operator<=>(const Card&) const = default;
};

using Cards = std::vector<Card>;

// `PlayCard` is a player's move in every card game. `CardsDealt` is the event that tells which cards a player has got.
struct PlayCard {
  Card card;
  bool operator==(const PlayCard&) const = default;
};
struct CardsDealt {
  int seat;
  Cards cards;
};

Cards FullDeck();
Cards ShuffledDeck(Random& random);
// Whether the list holds each of the 52 cards once.
bool IsWholeDeck(Cards deck);

// Writes a card in two or three letters, for logs and tests: "D10" is the ten of hearts (Del), "KK" the king of
// diamonds (Khesht).
std::string ToString(Card card);
std::string ToString(const Cards& cards);

}  // namespace veloria::rules
