#pragma once

#include "games/sevendevils/rules/OldGame.h"

namespace veloria::rules::sevendevils {

// How computer players choose at Zeviz Izevad. They know the open table, their own hand, and how many cards the others
// hold.

// The card that the computer player plays now. The hand must hold a card that fits the top card.
Card AiPlayCard(const Table& table, int seat, const Cards& hand, const HandSizes& sizes);

// Chooses the computer player's next move, whatever kind of move the game expects from this seat. After a 2 the player
// with the shortest hand gets a card. After a Jack a computer player names any suit in offline games, and in rooms the
// suit of which it holds most cards.
Move AiMove(const Game& game, int seat, Random& random);

// Chooses the next move in a game by the old rules. There, computer players play the first card that fits, and name the
// suit of which they have held most.
Move AiMove(const OldGame& game, int seat);

}  // namespace veloria::rules::sevendevils
