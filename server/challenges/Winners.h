#pragma once

#include <string>

#include "server/challenges/Course.h"

namespace veloria::server::challenges {

void PrepareWinners(Core& core);

// Draws one winner for each cup among the chances of its players, once and for good. Before the end it does nothing.
void Draw(Core& core, const Course& course);

// Who takes part in the raffles and who won, as the game's raffle panel reads it. Pages begin at 0.
Json Winners(Core& core, const Course& course, const std::string& player, int winnersPage, int participantsPage);

}  // namespace veloria::server::challenges
