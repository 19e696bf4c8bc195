#pragma once

#include <string>

#include "server/challenges/Course.h"

namespace veloria::server::challenges {

void PrepareWinners(Core& core);

// Stores how many steps of the challenge a player has done. The number never falls, so a late request about an earlier
// step changes nothing.
void Reach(Core& core, const Course& course, const std::string& player, std::int64_t steps);
// Gives a player one more chance in the raffle of a challenge's trophy. Returns false if they already have as many
// chances as this raffle allows.
bool AddChance(Core& core, const Course& course, const Raffle& raffle, const std::string& player);

// Whether the winners of a challenge's raffles are drawn already.
bool IsDrawn(Core& core, const Course& course);
// Draws one winner for each cup among the players' raffle chances, only once, and writes to the winners. Does nothing
// before the end of the challenge.
void Draw(Core& core, const Course& course);

// Lists who takes part in a challenge's raffles and who has won, for the game's page about it. Pages are counted from
// 0.
Json Winners(Core& core, const Course& course, const std::string& player, int winnersPage, int participantsPage);

}  // namespace veloria::server::challenges
