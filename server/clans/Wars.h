#pragma once

#include <string>

#include "server/clans/Clans.h"
#include "server/rooms/RoomServices.h"

// Duels between clans, which only count while a season is played.
namespace veloria::server::clans {

void PrepareWars(Core& core);
// Called when the services have started: gives clans back the duels of today that don't go on, since each clan has only
// a limited number a day.
void GiveBackCutDuels(Core& core);

// Whether the player may play a duel for their clan now.
bool CanDuel(Core& core, const std::string& player);

// Called when a duel between members of two clans begins or ends at a table. The result only counts for a player whose
// clan still had a duel left for the day.
std::array<bool, 2> BeginDuel(Core& core, const std::string& room, const std::string& map, const Duellists& players);
void EndDuel(Core& core, const std::string& room, const Duellists& players);

// Begins or wins a clan duel on the match server, where players report their duels themselves. `loser` must belong to
// another clan, and each duel that was begun can be won only once.
bool StartDuel(Core& core, const std::string& player);
void WinDuel(Core& core, const std::string& player, const std::string& loser, const std::string& loserClan, int cups);

// Describes how a member has done in clan duels, today or in the whole season; null when no season is played.
Json DailyReport(Core& core, const std::string& clan, const std::string& member);
Json SeasonReport(Core& core, const std::string& clan, const std::string& member);

}  // namespace veloria::server::clans
