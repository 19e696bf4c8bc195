#pragma once

#include "server/api/Api.h"

namespace veloria::server {

// Writes a line into the log with what a player's game has sent. Long lines are shortened, and there are not too many a
// minute.
void WriteNote(const Call& call, const Json& fields);

}  // namespace veloria::server
