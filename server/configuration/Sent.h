#pragma once

#include <string_view>

#include "base/Json.h"

// Turns settings into the form in which they are sent, in whatever way an operator has written them.
namespace veloria::configuration {

// Whether players read the text under this key. Then it may contain anything, while in other places a "no" is a switch
// and "1,000" a typing mistake.
bool IsForReaders(std::string_view key);
// Whether the steps of this record contain nothing but such texts.
bool HoldsPhrases(std::string_view record);

// The settings with all switches as numbers: true, "yes" and "on" become 1, and their opposites 0.
Json AsObeyed(const Json& settings);

}  // namespace veloria::configuration
