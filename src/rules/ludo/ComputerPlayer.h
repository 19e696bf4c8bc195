#pragma once

#include "base/Random.h"
#include "rules/ludo/Game.h"

namespace veloria::rules::ludo {

// The die at home, for everybody: while all pieces of the seat on turn are in the yard, sixes are more likely.
int RollDice(const Game& game, Random& random);

// In a room: the first piece that sends another one home, else the first that can move.
int ChooseNut(const Game& game);

// At home the computer rolls, and moves the first piece that can.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::ludo
