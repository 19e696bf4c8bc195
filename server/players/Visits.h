#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

void PrepareVisits(Core& core);

// Notes that somebody has looked at a player's profile. The leaderboard of profile visitors counts each visitor once.
void NoteVisit(Core& core, const std::string& player, const std::string& visitor);

// The public profiles of a player's latest visitors, the last one first.
Json Visitors(Core& core, const std::string& player);

}  // namespace veloria::server::players
