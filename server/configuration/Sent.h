#pragma once

#include <string_view>

#include "base/Json.h"

// How settings are sent, whatever way an operator has written them.
namespace veloria::configuration {

// Whether players read what stands under this key. That may be any words, while elsewhere a "no" is a switch and
// "1,000" a slip of the pen.
bool IsForReaders(std::string_view key);
// Whether the steps of this record say nothing else.
bool HoldsPhrases(std::string_view record);

// The settings as the game obeys them: what is switched by true, "yes" or "on" is 1, and by their contraries 0.
Json AsObeyed(const Json& settings);

}  // namespace veloria::configuration
