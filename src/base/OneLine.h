#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Strangers' words with spaces in place of line breaks and of orders to the terminal: nobody may forge lines of a log.
std::string OneLine(std::string_view text);

}  // namespace veloria
