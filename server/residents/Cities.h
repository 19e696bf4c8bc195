#pragma once

#include <string>
#include <vector>

#include "server/Core.h"

// The cities of the residents, from `server/data/cities.json`.
namespace veloria::server::residents {

// Builds those that aren't there yet; neighbours bring the souvenirs, come to see and say something. Those that are
// there follow the file, and keep their likes, views and comments. `ids` are the people in the order of their file.
void BuildCities(Core& core, const std::vector<std::string>& ids);

}  // namespace veloria::server::residents
