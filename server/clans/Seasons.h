#pragma once

#include "models/clans/ClanRules.h"
#include "server/core/Core.h"

namespace veloria::server::clans {

// Stores when the first clan season begins: a day after the server was first started, so that players have time to
// found clans.
void PrepareSeasons(Core& core);

// Brings the clan seasons up to date. At the beginning of a season all scores are reset; at its end the ranks are
// settled, and later the prizes that no creator has shared are divided equally. Returns which season it is now, and in
// which stage.
SeasonTime SettleDue(Core& core);

// Sends a letter to the creators of clans that have won a prize: until when they can share it among the members. With
// `clan`, only that clan's creator gets one. Does nothing when there is no prize to share.
void TellOfPrizes(Core& core, const std::string& clan = {});

// Describes the clans' season in the form that the game reads.
Json DescribeSeason(Core& core);

// Shares the whole prize of a clan, as its creator wishes: `shares` names members with their coins and tickets. Each of
// them finds a gift in their inbox.
void ShareReward(Core& core, const std::string& player, const std::string& clan, const Json& shares);

}  // namespace veloria::server::clans
