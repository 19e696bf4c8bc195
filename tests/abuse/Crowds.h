#pragma once

#include "tests/abuse/Host.h"

namespace veloria::abuse {

// Crowds of players who do again and again what anybody may do. Returns which of them make the tables of all others
// stand still.
std::vector<std::string> FindStandstills(const Host& host);

}  // namespace veloria::abuse
