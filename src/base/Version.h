#pragma once

#include <string_view>
#include <vector>

namespace veloria {

// The version of the game and its services. docs/releasing.md tells what else a new one needs.
constexpr const char* gameVersion = "3.5.0";

// Reads the numbers of a version such as "3.5.10". The resulting lists compare as versions do. Throws Error for
// anything but two to four numbers with dots between them.
std::vector<int> ParseVersion(std::string_view text);

}  // namespace veloria
