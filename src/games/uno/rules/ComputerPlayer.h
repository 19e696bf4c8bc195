#pragma once

#include "games/uno/rules/Game.h"

namespace veloria::rules::uno {

// How computer players choose at Uno. They know the open table, their own hand, and how many cards the others hold.

// The card that the computer player plays now. The hand must hold a card that fits the top card.
Card AiPlayCard(const Table& table, int seat, const Cards& hand, const HandSizes& sizes);

// Chooses the computer player's next move, whatever kind of move the game expects from this seat. After a Black card a
// computer player names any color in offline games, and in rooms the color of which it holds most cards.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::uno
