#pragma once

#include "games/shelem/rules/Game.h"

namespace veloria::rules::shelem {

// How computer players choose at Shelem. They know only the table and their own hand.

// A computer player's bid in an offline game: up to 110, or a pass. It always passes when both opponents have passed
// and only its partner still bids.
Obligate ObligateByAi(const Table& table, int seat, Random& random);
// A computer player's bid in a room, as far as the hand's Aces, Kings and longest suit allow. Whoever opens bids 20
// below their limit, so that the partner can tell what the hand is worth, and a partner's bid is only raised by a much
// better hand. Timid players seldom go above 120, so that people who bid little win auctions, too.
Obligate ObligateByHand(const Table& table, int seat, const Cards& hand, bool isTimid);

// The card that the player with the highest bid puts away next. Tens and fives go first, because their points are then
// safe; after them the lowest card.
Card GetBestRemoveCard(const Cards& hand);

// The suit whose cards have the greatest sum of values.
Suit FindMaxValueKhal(const Cards& hand);

// The card to play now; always a legal one. The hand must not be empty.
Card AiPlayCard(const TrickTable& table, int seat, const Cards& hand, Random& random);

// Chooses the computer player's next move, whatever kind of move the game expects from this seat.
Move AiMove(const Game& game, int seat, Random& random);

// Chooses a computer player's next move at an online table, whatever kind of move the game expects from this seat.
// If they don't think ahead, as against weaker people, they bid timidly, and consider only a few deals before each
// card.
Move MoveInRoom(const Game& game, int seat, bool thinksAhead, Random& random);

// The moves among which careless players choose by chance. They play any sensible card, but bid with care, and so they
// name the trump and put cards away.
std::vector<Move> CarelessMoves(const Game& game, int seat);

}  // namespace veloria::rules::shelem
