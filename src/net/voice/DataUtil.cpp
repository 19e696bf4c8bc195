#include "net/voice/DataUtil.h"

#include <cstdio>

#include "base/Error.h"

namespace veloria::voice {

std::string DataUtil::SizeSuffix(std::int64_t value, int decimalPlaces) {
  constexpr const char* units[] = {"bytes", "KB", "MB", "GB", "TB", "PB", "EB", "ZB", "YB"};
  if (decimalPlaces < 0) throw Error("decimalPlaces is below 0");
  const bool isNegative = value < 0;
  double size = std::abs(static_cast<double>(value));
  int unit = 0;
  for (; size >= 1024; size /= 1024) ++unit;
  // Uses the next unit, such as MB after KB, if the number would have four digits before the point.
  const double scale = std::pow(10.0, decimalPlaces);
  if (std::round(size * scale) / scale >= 1000) {
    size /= 1024;
    ++unit;
  }
  char text[64];
  std::snprintf(text, sizeof text, "%s%.*f %s", isNegative ? "-" : "", std::min(decimalPlaces, 20), size, units[unit]);
  return text;
}

}  // namespace veloria::voice
