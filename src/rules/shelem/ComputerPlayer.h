#pragma once

#include "rules/shelem/Game.h"

namespace veloria::rules::shelem {

// The computer players. Each choice takes only the table and the player's own cards.

// At home: a bid up to 110, or a pass; never against the partner alone.
Obligate ObligateByAi(const Table& table, int seat, Random& random);
// In a room: as high as its aces, its kings and its longest suit allow, and never above the partner.
Obligate ObligateByHand(const Table& table, int seat, const Cards& hand);

// The next card to put away: tens and fives, whose points are then safe, else the lowest.
Card GetBestRemoveCard(const Cards& hand);

// The suit with the greatest sum of values.
Suit FindMaxValueKhal(const Cards& hand);

// The card to play now; always a legal one. The hand must not be empty.
Card AiPlayCard(const TrickTable& table, int seat, const Cards& hand, Random& random);

// Any move, whatever the game asks of this seat.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::shelem
