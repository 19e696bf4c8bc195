#pragma once

#include "rules/Card.h"

namespace veloria::rules::fourstones {

// Which cards a played card takes from the table.

// The suits of this deck are stones. Their numbers, and those of Kind, are the ones of saved games and messages.
enum class Stone : std::uint8_t { Candy = 2, Icy, Emerald, Ruby };
enum class Kind : std::uint8_t { Normal = 1, Picture, Jack, A, Two, Ten };

inline constexpr Card twoOfRuby = Card::At(13), tenOfEmerald = Card::At(34);

constexpr Stone StoneOf(Card card) {
  constexpr Stone stones[] = {Stone::Candy, Stone::Ruby, Stone::Emerald, Stone::Icy};
  return stones[static_cast<int>(card.suit)];
}

// What a card is in the rules and the score: two cards are special, and Kings and Queens are the pictures.
constexpr Kind KindOf(Card card) {
  if (card == twoOfRuby) return Kind::Two;
  if (card == tenOfEmerald) return Kind::Ten;
  if (card.value == ace) return Kind::A;
  if (card.value == jack) return Kind::Jack;
  return card.value > jack ? Kind::Picture : Kind::Normal;
}

// The value of a card; an Ace counts one here.
constexpr int GetValue(Card card) { return card.value == ace ? 1 : card.value; }

// Every capture that a card can make, each as the cards it takes. The first is the one a computer makes: that of the
// fewest cards, and of these the one with the highest.
std::vector<Cards> GetPossibilities(Card played, const Cards& table);

// What a person with several captures may take: any cards from among them that fit. These can be more than four.
std::vector<Cards> GetChoices(Card played, const Cards& table);

}  // namespace veloria::rules::fourstones
