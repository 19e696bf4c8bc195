#pragma once

#include "tests/abuse/Honest.h"

namespace veloria::abuse {

// Attacks that take many connections at once. Returns which of them throw players out, or take what isn't given back.
std::vector<std::string> FindSieges(const Host& host, Honest& honest);

}  // namespace veloria::abuse
