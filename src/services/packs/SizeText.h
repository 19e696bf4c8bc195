#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// A number of bytes for people: "1.5 MB", "1.5 مگابایت".
std::string SizeText(std::int64_t bytes, bool isPersian);

}  // namespace veloria
