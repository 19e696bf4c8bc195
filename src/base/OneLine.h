#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Puts spaces in place of line breaks and terminal commands in a stranger's text, so that nobody can forge lines of a
// log.
std::string OneLine(std::string_view text);

}  // namespace veloria
