#pragma once

#include "games/fourstones/rules/Game.h"

namespace veloria::rules::fourstones {

// How computer players choose at Four Stones. They know only the cards on the table and their own hand.

// How valuable it is for a computer player to take these cards.
int CalculateCardScore(const Cards& cards);

// The least valuable card of a hand. A computer player plays it when no card can take anything.
Card GetLowScoreCard(const Cards& hand, Random& random);

// The card that can take the most valuable cards from the table; if several are equally good, the first. The computer
// player then takes the first group of cards that this card allows, which may be less valuable. The hand must not be
// empty.
Card AiPlayCard(const Cards& table, const Cards& hand, Random& random);

// Chooses the computer player's next move, whatever kind of move the game expects from this seat.
Move AiMove(const Game& game, int seat, Random& random);

// Chooses a computer player's next move at an online table, whatever kind of move the game expects from this seat.
// If they think ahead, they weigh what a card takes against what it leaves to the next player, and count the cards in
// the last set. Otherwise they play as in offline games.
Move MoveInRoom(const Game& game, int seat, bool thinksAhead, Random& random);

// The moves among which careless players choose by chance: all that are allowed.
inline std::vector<Move> CarelessMoves(const Game& game, int seat) { return game.LegalMoves(seat); }

}  // namespace veloria::rules::fourstones
