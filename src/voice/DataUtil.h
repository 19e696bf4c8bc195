#pragma once

#include <cstdint>
#include <string>

namespace veloria::voice {

struct DataUtil {
  // A size in words: 1536 with one decimal is "1.5 KB". Throws Error for less than no decimals.
  static std::string SizeSuffix(std::int64_t value, int decimalPlaces);
};

}  // namespace veloria::voice
