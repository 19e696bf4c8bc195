#pragma once

#include "games/hokm/rules/Game.h"

namespace veloria::rules::hokm {

// How computer players choose at Hokm. They know only the open table and their own hand.

// Chooses the trump for the hakem: the suit of which they hold the most cards. If several are equal, it is the last of
// them.
Trump AiChooseTrump(const Cards& hand);

// The card to play now; always a legal one. The hand must not be empty.
Card AiPlayCard(const TrickTable& table, int seat, const Cards& hand, Random& random);

// Chooses the computer player's next move, whatever kind of move the game expects from this seat.
Move AiMove(const Game& game, int seat, Random& random);

// Chooses a computer player's next move at an online table, whatever kind of move the game expects from this seat.
// Before they play a card, they think ahead or, against weaker people, play by habit and name the trump as in offline
// games.
Move MoveInRoom(const Game& game, int seat, bool thinksAhead, Random& random);

// The moves among which careless players choose by chance. They play any sensible card, but name the trump with care.
// In a duel any pair and any card to put away may do.
std::vector<Move> CarelessMoves(const Game& game, int seat);

}  // namespace veloria::rules::hokm
