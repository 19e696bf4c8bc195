#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::residents {

// Translates what computer-run players say about themselves and their clans, wherever it stands in an answer, into the
// language of the player who reads it.
Json Translate(Core& core, const std::string& reader, Json answer);

}  // namespace veloria::server::residents
