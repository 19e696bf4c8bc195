#pragma once

#include <string_view>

#include "base/Json.h"

// These functions turn settings into the form in which they are sent, however an operator has written them.
namespace veloria::configuration {

// Whether the text under this key is one that players read. Such a text may contain anything, while elsewhere a "no" is
// a switch and "1,000" a typing mistake.
bool IsForReaders(std::string_view key);
// Whether the steps of this record hold nothing but texts that players read.
bool HoldsPhrases(std::string_view record);

// The settings with all switches as numbers: true, "yes" and "on" become 1, and their opposites 0.
Json AsObeyed(const Json& settings);

}  // namespace veloria::configuration
