#pragma once

#include <string>

#include "server/challenges/Course.h"

namespace veloria::server::challenges {

void PrepareWinners(Core& core);

// So many steps are done. Nobody falls back: a late request of an earlier step changes nothing.
void Reach(Core& core, const Course& course, const std::string& player, std::int64_t steps);
// One more chance to win the cup of a step; false when he has as many as the step allows.
bool AddChance(Core& core, const Course& course, const Raffle& raffle, const std::string& player);

// Whether the winners are known.
bool IsDrawn(Core& core, const Course& course);
// Draws one winner for each cup among the chances of its players, once and for good, and writes to him. Before the end
// it does nothing.
void Draw(Core& core, const Course& course);

// Who takes part in the raffles and who won, as the game's raffle panel reads it. Pages begin at 0.
Json Winners(Core& core, const Course& course, const std::string& player, int winnersPage, int participantsPage);

}  // namespace veloria::server::challenges
