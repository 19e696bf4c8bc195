#pragma once

#include <string>

#include "server/configuration/Limits.h"

namespace veloria::configuration {

// Whether every player's game can display this name of a player or a city: it may have letters, digits, "_" and "-".
bool IsShownName(const std::string& name, std::size_t longest = server::limits::name);

}  // namespace veloria::configuration
