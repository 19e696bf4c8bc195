#pragma once

#include "games/rules/Card.h"

namespace veloria::rules::fourstones {

// This file finds out which cards a played card can take from the table.

// The suits at Four Stones are called stones. Saved games and messages contain the numbers of `Stone` and `Kind`, so
// these must not change.
enum class Stone : std::uint8_t { Candy = 2, Icy, Emerald, Ruby };
enum class Kind : std::uint8_t { Normal = 1, Picture, Jack, A, Two, Ten };

inline constexpr Card twoOfRuby = Card::At(13), tenOfEmerald = Card::At(34);

constexpr Stone StoneOf(Card card) {
  constexpr Stone stones[] = {Stone::Candy, Stone::Ruby, Stone::Emerald, Stone::Icy};
  return stones[static_cast<int>(card.suit)];
}

// The kind of a card, which decides how it takes others and how many points it brings. Kings and Queens are `Picture`.
// The 2 of Ruby and the 10 of Emerald have kinds of their own, because they bring extra points.
constexpr Kind KindOf(Card card) {
  if (card == twoOfRuby) return Kind::Two;
  if (card == tenOfEmerald) return Kind::Ten;
  if (card.value == ace) return Kind::A;
  if (card.value == jack) return Kind::Jack;
  return card.value > jack ? Kind::Picture : Kind::Normal;
}

// The value of a card when a sum is made. An Ace counts 1 at Four Stones.
constexpr int GetValue(Card card) { return card.value == ace ? 1 : card.value; }

// Finds all ways in which a played card can take cards from the table; each is the list of the taken cards. Computer
// players choose the first one, which takes the fewest cards and, among equally short ones, the highest card.
std::vector<Cards> GetPossibilities(Card played, const Cards& table);

// Finds all groups of cards from which a person may choose when a played card can take others in several ways. A group
// may mix cards from several of these ways, and so hold more than four cards.
std::vector<Cards> GetChoices(Card played, const Cards& table);

}  // namespace veloria::rules::fourstones
