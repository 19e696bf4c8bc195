#pragma once

#include <string>
#include <vector>

#include "server/core/Core.h"

// The clans of the residents, from `server/data/residents.json`.
namespace veloria::server::residents {

// Lets residents found their clans when they have none, and act for a day: they write in the clan's chat, give tickets
// and, while a season is played, duel. `ids` are these players in the order of the file.
void SettleClans(Core& core, const std::vector<std::string>& ids, const Json& clans);

// Accepts all requests to join a clan of residents as soon as a season is over, so that the new members can duel for
// it.
void AdmitApplicants(Core& core);

}  // namespace veloria::server::residents
