#pragma once

#include <string>

namespace veloria {

// The standard name of an HTTP status as one word, such as "NotFound". A status without a name gives its number.
std::string StatusName(int status);

}  // namespace veloria
