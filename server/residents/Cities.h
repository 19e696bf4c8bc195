#pragma once

#include <string>
#include <vector>

#include "server/core/Core.h"

// The cities of the residents, from `server/data/cities.json`.
namespace veloria::server::residents {

// Builds the missing cities of the residents: others of them give souvenirs, visit and write comments. Existing cities
// are changed to match the configuration file, and keep their likes, views and comments. `ids` are the residents in the
// order of their file.
void BuildCities(Core& core, const std::vector<std::string>& ids);

}  // namespace veloria::server::residents
