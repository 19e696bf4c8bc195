#pragma once

#include "base/Log.h"

namespace veloria::log {

// Logs events that strangers can cause as often as they like, such as bad requests. Only the first lines of each minute
// are written, and of a long line only the beginning.
void WriteSeldom(Level level, std::string_view message);

}  // namespace veloria::log
