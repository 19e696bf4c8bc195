#pragma once

#include <string_view>

#include "base/Json.h"

// Functions that prepare settings for sending. The operator of a server may write them in several ways, such as "yes",
// "on" or 1, but the game understands only one of them.
namespace veloria::configuration {

// Whether the setting with this key is a text that players read. Such a text is sent as it is, while in other settings
// "no" would become 0.
bool IsForReaders(std::string_view key);
// Whether all entries ("steps") of this configuration record are texts that are shown to players.
bool HoldsPhrases(std::string_view record);

// Returns the settings with all switches as numbers: true, "yes" and "on" become 1, and their opposites 0.
Json WithNumericSwitches(const Json& settings);

}  // namespace veloria::configuration
