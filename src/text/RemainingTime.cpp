#include "text/RemainingTime.h"

#include <algorithm>

namespace veloria {

std::string GetTimeInString(int seconds) {
  seconds = std::max(seconds, 0);
  const auto two = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  const int days = seconds / 86400;
  const int hours = seconds / 3600 % 24;
  const std::string minutes = two(seconds / 60 % 60) + "m:" + two(seconds % 60);
  if (days > 0) return std::to_string(days) + "d:" + two(hours) + "h:" + minutes;
  return hours > 0 ? std::to_string(hours) + "h:" + minutes : minutes;
}

}  // namespace veloria
