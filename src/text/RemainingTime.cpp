#include "text/RemainingTime.h"

#include <algorithm>

namespace veloria {

std::string GetTimeInString(std::int64_t seconds) {
  seconds = std::max<std::int64_t>(seconds, 0);
  const auto two = [](std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  const std::int64_t days = seconds / 86400;
  const std::int64_t hours = seconds / 3600 % 24;
  const std::string minutes = two(seconds / 60 % 60) + "m:" + two(seconds % 60);
  if (days > 0) return std::to_string(days) + "d:" + two(hours) + "h:" + minutes;
  return hours > 0 ? std::to_string(hours) + "h:" + minutes : minutes;
}

}  // namespace veloria
