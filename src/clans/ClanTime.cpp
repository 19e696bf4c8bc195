/*
 * Writes a duration as text, beginning with the largest unit that is needed.
 */
#include "clans/ClanTime.h"

namespace veloria {

std::string ClanTimeText(std::int64_t seconds) {
  constexpr std::int64_t hour = 3600;
  constexpr std::int64_t day = 24 * hour;
  const auto two = [](std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  // The first unit of days or hours isn't padded, but the minutes are: 93784 seconds become
  // "1d:02h:03m:04".
  std::string text = two(seconds / 60 % 60) + "m:" + two(seconds % 60);
  if (seconds >= day) return std::to_string(seconds / day) + "d:" + two(seconds % day / hour) + "h:" + text;
  return seconds >= hour ? std::to_string(seconds / hour) + "h:" + text : text;
}

}  // namespace veloria
