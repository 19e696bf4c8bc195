#pragma once

#include "base/Json.h"
#include "base/Words.h"

namespace veloria {

// Reads an asset by its path below the assets folder: ReadAsset("settings/AiPlayers.json"). Throws Error if it is
// missing.
Json ReadAsset(const std::string& place);

// Reads a text in Persian and English from a JSON record that has the members "fa" and "en".
Words ReadWords(const Json& record);

}  // namespace veloria
