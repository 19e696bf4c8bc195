#pragma once

#include "base/Log.h"

namespace veloria::log {

// Logs a fault of this program that may come again and again, such as a full disk. Only the first lines of each minute
// are written. They are counted apart from `WriteSeldom`, so that no stranger can silence them.
void WriteLastingFault(Level level, std::string_view message);

}  // namespace veloria::log
