#pragma once

#include "models/clans/ClanRules.h"
#include "server/Core.h"

namespace veloria::server::clans {

// Notes when the first season begins: a day after the services are first started, so that clans can form.
void PrepareSeasons(Core& core);

// Carries out everything that the beginning or end of a season has brought since the last call: scores begin anew,
// ranks and cups are settled, and prizes that no creator has shared are divided equally. Returns where the seasons
// stand now.
SeasonTime BringToNow(Core& core);

// Writes to the creators of clans that have won a prize until when they can share it. `clan` limits that to one clan.
// Does nothing when there is no prize to share.
void TellOfPrizes(Core& core, const std::string& clan = {});

// Describes the clans' season in the form that the game reads.
Json DescribeSeason(Core& core);

// Shares the whole prize of a clan, as its creator wishes: `shares` names members with their coins and tickets. Each of
// them finds a gift in their inbox.
void ShareReward(Core& core, const std::string& player, const std::string& clan, const Json& shares);

}  // namespace veloria::server::clans
