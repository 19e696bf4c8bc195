#pragma once

#include "base/Json.h"

namespace veloria {

// What an asset holds, by its place among them: ReadAsset("settings/AiPlayers.json"). Throws Error when it is missing.
Json ReadAsset(const std::string& place);

}  // namespace veloria
