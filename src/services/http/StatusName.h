#pragma once

#include <string>

namespace veloria {

// The standard name of an HTTP status in one word, such as "NotFound"; its number when it has none.
std::string StatusName(int status);

}  // namespace veloria
