#pragma once

#include "rules/uno/Game.h"

namespace veloria::rules::uno {

// The computer players. They know the open table, their own cards, and how many the others hold.

// The card to play now. One must fit.
Card AiPlayCard(const Table& table, int seat, const Cards& hand, const HandSizes& sizes);

// Any move, whatever the game asks of this seat. The color that they name is any at home, and in a room the one
// of which they hold most.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::uno
