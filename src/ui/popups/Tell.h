#pragma once

#include "base/Words.h"

namespace veloria {

// Short news for the player.
void Tell(const Words& news);

// --- What many have to say ---
void TellOfFailure();
void TellOfBadLink();
void TellOfFewTickets();
void TellOfFewCoins();
// Of what waits until the player has left his table.
void TellOfClosedSection();

}  // namespace veloria
