#pragma once

#include <string>
#include <vector>

#include "server/Core.h"

// The cities of the residents, from `server/data/cities.json`.
namespace veloria::server::residents {

// Builds the cities that don't exist yet: neighbours give souvenirs, visit and write comments. Existing cities follow
// the file, and keep their likes, views and comments. `ids` are the residents in the order of their file.
void BuildCities(Core& core, const std::vector<std::string>& ids);

}  // namespace veloria::server::residents
