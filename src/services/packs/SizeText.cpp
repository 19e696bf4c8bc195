#include "services/packs/SizeText.h"

#include "base/Numbers.h"

namespace veloria {

std::string SizeText(std::int64_t bytes, bool isPersian) {
  constexpr const char* english[] = {"bytes", "KB", "MB", "GB", "TB"};
  constexpr const char* persian[] = {"بایت", "کیلوبایت", "مگابایت", "گیگابایت", "ترابایت"};
  auto value = static_cast<double>(bytes);
  std::size_t unit = 0;
  // Uses the next larger unit, such as MB instead of KB, when the number would otherwise be rounded to 1,000.
  while (value >= 999.95 && unit + 1 < std::size(english)) {
    value /= 1024;
    ++unit;
  }
  return FormatNumber(value, 1, bytes == 0 ? 0 : 1) + " " + (isPersian ? persian : english)[unit];
}

}  // namespace veloria
