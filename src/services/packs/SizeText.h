#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// Writes a number of bytes for people: "1.5 MB" or "1.5 مگابایت".
std::string SizeText(std::int64_t bytes, bool isPersian);

}  // namespace veloria
