#pragma once

#include <string>
#include <vector>

#include "server/Core.h"

// The clans of the residents, from `server/data/residents.json`.
namespace veloria::server::residents {

// Lets them found their clans when they have none, and live through a day: they talk, give and, while a season is
// played, duel. `ids` are the people in the order of the file.
void SettleClans(Core& core, const std::vector<std::string>& ids, const Json& clans);

// Residents let in whoever asks, as soon as a season is over, and let him duel for them.
void AdmitApplicants(Core& core);

}  // namespace veloria::server::residents
