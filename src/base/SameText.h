#pragma once

#include <algorithm>
#include <cctype>
#include <string_view>

namespace veloria {

// Whether two texts are equal when capital and small letters count as the same.
inline bool IsSameText(std::string_view one, std::string_view other) {
  return std::ranges::equal(one, other,
                            [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); });
}

}  // namespace veloria
