#pragma once

#include <string>
#include <vector>

#include "server/core/Core.h"

namespace veloria::server::players {

void PrepareMeetings(Core& core);

// Called when the first game begins to which `guest` has come by a link of `host`. They become friends, also with the
// others who have come by that link, unless one of the two has blocked the other. Returns who gets a day of VIP for
// that, so that they can talk at the table: each guest once, and a host on a few days a month.
std::vector<std::string> Meet(Core& core, const std::string& guest, const std::string& host,
                              const std::vector<std::string>& others);

}  // namespace veloria::server::players
