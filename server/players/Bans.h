#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// Each type of ban holds until its own end, beside the others, and `BanOf` tells the gravest. Whether this one is in
// force.
bool IsUnder(Core& core, const std::string& player, const std::string& type);

}  // namespace veloria::server::players
