#pragma once

#include "server/api/Api.h"

namespace veloria::server {

// Leaves a line in the log with what a player's game has sent, shortened when it is long, and not too many a minute.
void WriteNote(const Call& call, const Json& fields);

}  // namespace veloria::server
