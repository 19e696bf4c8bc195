#pragma once

#include <string>
#include <vector>

#include "server/Core.h"

// The clans of the residents, from `server/data/residents.json`.
namespace veloria::server::residents {

// Lets residents found their clans when they have none, and live through a day: they talk, give and, while a season is
// played, duel. `ids` are the residents in the order of the file.
void SettleClans(Core& core, const std::vector<std::string>& ids, const Json& clans);

// Lets in everybody who has asked a clan of residents, as soon as a season is over, so that they can duel for it.
void AdmitApplicants(Core& core);

}  // namespace veloria::server::residents
