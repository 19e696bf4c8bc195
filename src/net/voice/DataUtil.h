#pragma once

#include <cstdint>
#include <string>

namespace veloria::voice {

struct DataUtil {
  // Writes a number of bytes for people: 1536 with one decimal is "1.5 KB". Throws Error if `decimalPlaces` is
  // negative.
  static std::string SizeSuffix(std::int64_t value, int decimalPlaces);
};

}  // namespace veloria::voice
