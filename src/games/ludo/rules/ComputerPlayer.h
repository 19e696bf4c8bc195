#pragma once

#include "base/Random.h"
#include "games/ludo/rules/Game.h"

namespace veloria::rules::ludo {

// Rolls the die of an offline game, for people and computer players alike. While all pieces of the current player are
// in the yard, a six is more likely.
int RollDice(const Game& game, Random& random);

// Chooses a piece in an online room: the one after whose move the player's side stands best.
int ChooseNut(const Game& game);

// Makes a computer player's move in an offline game: rolls the die, or moves the first piece that can move.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::ludo
