#pragma once

#include "rules/sevendevils/OldGame.h"

namespace veloria::rules::sevendevils {

// The computer players. They know the open table, their own cards, and how many the others hold.

// The card to play now. One must fit.
Card AiPlayCard(const Table& table, int seat, const Cards& hand, const HandSizes& sizes);

// Any move, whatever the game asks of this seat. They give the card of a 2 to the shortest hand. The suit that they
// name is any at home, and their longest in a room.
Move AiMove(const Game& game, int seat, Random& random);

// By the old rules they play the first card that fits, and name the suit of which they have had the most.
Move AiMove(const OldGame& game, int seat);

}  // namespace veloria::rules::sevendevils
