#pragma once

#include "base/Log.h"

namespace veloria::log {

// For lines that strangers can cause as often as they like: of each minute only the first are written, and of a long
// one only the beginning.
void WriteSeldom(Level level, std::string_view message);

}  // namespace veloria::log
