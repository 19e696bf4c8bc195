#pragma once

#include "rules/sevendevils/OldGame.h"

namespace veloria::rules::sevendevils {

// The computer players. They know the open table, their own cards, and how many the others hold.

// The card to play now. One must fit.
Card AiPlayCard(const Table& table, int seat, const Cards& hand, const HandSizes& sizes);

// Any move, whatever the game asks of this seat. They give the card of a 2 to the shortest hand, and name any suit.
Move AiMove(const Game& game, int seat, Random& random);

// By the old rules they play the first card that fits, and name the suit of which they have had the most.
Move AiMove(const OldGame& game, int seat);

}  // namespace veloria::rules::sevendevils
