#pragma once

#include <string>

#include "engine/launch/Game.h"

namespace veloria {

// Plays the game, and gives the program's exit status. In a browser this function ends at once, and the game goes on
// for as long as its page is open. `ownServices` is the file in which this machine's own services will tell their
// address; empty if there are none.
int Play(const Game::Options& options, const std::string& ownServices);

}  // namespace veloria
