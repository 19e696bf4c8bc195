#pragma once

#include "rules/Card.h"

namespace veloria::rules::fourstones {

// Which cards a played card can take from the table.

// The suits of this deck are called stones. Saved games and messages hold the numbers of `Stone` and `Kind`.
enum class Stone : std::uint8_t { Candy = 2, Icy, Emerald, Ruby };
enum class Kind : std::uint8_t { Normal = 1, Picture, Jack, A, Two, Ten };

inline constexpr Card twoOfRuby = Card::At(13), tenOfEmerald = Card::At(34);

constexpr Stone StoneOf(Card card) {
  constexpr Stone stones[] = {Stone::Candy, Stone::Ruby, Stone::Emerald, Stone::Icy};
  return stones[static_cast<int>(card.suit)];
}

// How a card counts in the rules and in the score. The 2 of Ruby and the 10 of Emerald have kinds of their own; Kings
// and Queens are the pictures.
constexpr Kind KindOf(Card card) {
  if (card == twoOfRuby) return Kind::Two;
  if (card == tenOfEmerald) return Kind::Ten;
  if (card.value == ace) return Kind::A;
  if (card.value == jack) return Kind::Jack;
  return card.value > jack ? Kind::Picture : Kind::Normal;
}

// The value of a card when a sum is made. An Ace counts 1 at Four Stones.
constexpr int GetValue(Card card) { return card.value == ace ? 1 : card.value; }

// Every capture that a played card can make, each as the list of cards that it takes. A computer player makes the first
// one, which takes the fewest cards and, among captures of equal size, the highest card.
std::vector<Cards> GetPossibilities(Card played, const Cards& table);

// What a person may take when there are several captures: any of the cards in them that fit together. Such a choice can
// hold more than four cards.
std::vector<Cards> GetChoices(Card played, const Cards& table);

}  // namespace veloria::rules::fourstones
