#pragma once

#include "tests/abuse/Honest.h"

namespace veloria::abuse {

// Says each message again and again without reading the answers, and measures what that costs the services. Returns
// which messages cost them far more than their sender.
std::vector<std::string> FindCostly(const Host& host, Honest& honest);

}  // namespace veloria::abuse
