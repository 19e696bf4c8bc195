#pragma once

#include <gmock/gmock.h>

#include <sstream>

#include "games/rules/TrickTable.h"

namespace veloria::rules {

inline void PrintTo(Card card, std::ostream* out) { *out << ToString(card); }

// Reads playing cards from a short text such as "D10 PA KK": for each card the first letter of its suit, and then its
// value.
inline Cards ReadCards(const std::string& text) {
  Cards cards;
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    {
      for (Card card : FullDeck()) {
        {
          if (ToString(card) == word) cards.push_back(card);
        }
      }
    }
  }
  return cards;
}

inline Card ReadCard(const std::string& text) { return ReadCards(text).at(0); }

// Reads the cards of one trick. Seat `leader` has played the first card, and the next seats the others.
inline Trick ReadTrick(const std::string& text, int leader) {
  Trick trick;
  for (Card card : ReadCards(text)) trick.push_back({(leader + static_cast<int>(trick.size())) % 4, card});
  return trick;
}

// Picks the events of one type out of all events of a game.
template <typename E, typename Event>
std::vector<E> Of(const std::vector<Event>& events) {
  std::vector<E> found;
  for (const Event& event : events) {
    {
      if (const E* wanted = std::get_if<E>(&event)) found.push_back(*wanted);
    }
  }
  return found;
}

// Checks that a copy of a game continues exactly like the original.
template <typename Game>
void ExpectSameFromACopy(Game game, Random random, void (*playOut)(Game& game, Random& random)) {
  Game copy = game;
  Random copiedRandom = random;
  playOut(game, random);
  EXPECT_NE(copy, game);
  playOut(copy, copiedRandom);
  EXPECT_EQ(ToString(copy), ToString(game));
  EXPECT_EQ(copy, game);
}

}  // namespace veloria::rules
