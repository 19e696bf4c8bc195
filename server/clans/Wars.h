#pragma once

#include <string>

#include "server/clans/Clans.h"
#include "server/rooms/House.h"

// Duels between clans, which only count while a season is played.
namespace veloria::server::clans {

void PrepareWars(Core& core);

// Whether the player may play a duel for their clan now.
bool CanDuel(Core& core, const std::string& player);

// Called when a table for two begins or ends its duel. The result counts once, for each player who had a duel to spend.
std::array<bool, 2> BeginDuel(Core& core, const std::string& room, const std::string& map, const Duellists& players);
void EndDuel(Core& core, const std::string& room, const Duellists& players);

// For the match server's tables, whose players report their duels themselves: `loser` belongs to another clan. Every
// duel that was started can be won once.
bool StartDuel(Core& core, const std::string& player);
void WinDuel(Core& core, const std::string& player, const std::string& loser, const std::string& loserClan, int cups);

// What a member has done in clan duels, today or in the whole season; null when no season is played.
Json DailyReport(Core& core, const std::string& clan, const std::string& member);
Json SeasonReport(Core& core, const std::string& clan, const std::string& member);

}  // namespace veloria::server::clans
