#pragma once

#include "models/clans/ClanRules.h"
#include "server/Core.h"

namespace veloria::server::clans {

// Notes when the first season begins: a day after the first start, so that clans can form.
void PrepareSeasons(Core& core);

// Lets happen whatever a season's beginning or end has brought since the last call: scores begin anew, ranks and cups
// are settled, and a prize that no creator has shared goes out in equal parts. Returns where the seasons stand now.
SeasonTime BringToNow(Core& core);

// Tells the creators, or only one clan's, until when they can share what their clans have won; nobody when there is
// nothing to share.
void TellOfPrizes(Core& core, const std::string& clan = {});

// The season as the game reads it.
Json DescribeSeason(Core& core);

// The creator shares all that his clan has won: `shares` name members with their coins and tickets. Each finds a gift
// in his inbox.
void ShareReward(Core& core, const std::string& player, const std::string& clan, const Json& shares);

}  // namespace veloria::server::clans
