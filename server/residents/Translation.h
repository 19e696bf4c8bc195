#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::residents {

// Residents describe themselves and their clans in Persian, and comment on news and cities in it. If the reader uses
// the game in English, this replaces these texts by their translations, wherever they stand in the server's answer.
Json Translate(Core& core, const std::string& reader, Json answer);

}  // namespace veloria::server::residents
