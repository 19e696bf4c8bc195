#pragma once

#include "base/Json.h"
#include "base/Words.h"

namespace veloria {

// What an asset holds, by its place among them: ReadAsset("settings/AiPlayers.json"). Throws Error when it is missing.
Json ReadAsset(const std::string& place);

// A text of an asset: a record with "fa" and "en", whatever else it holds.
Words ReadWords(const Json& record);

}  // namespace veloria
