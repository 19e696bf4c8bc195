/*
 * Turns a number of seconds into text, either as a clock with all its units or as a bilingual
 * phrase with only the largest one.
 */
#include "text/RemainingTime.h"

#include <algorithm>

namespace veloria {

// Negative input counts as 0 and gives "00m:00". The leading day or hour isn't padded: 90061 gives
// "1d:01h:01m:01".
std::string GetTimeInString(std::int64_t seconds) {
  seconds = std::max<std::int64_t>(seconds, 0);
  const auto two = [](std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  const std::int64_t days = seconds / 86400;
  const std::int64_t hours = seconds / 3600 % 24;
  const std::string minutes = two(seconds / 60 % 60) + "m:" + two(seconds % 60);
  if (days > 0) return std::to_string(days) + "d:" + two(hours) + "h:" + minutes;
  return hours > 0 ? std::to_string(hours) + "h:" + minutes : minutes;
}

Words TellTimeLeft(std::int64_t seconds) {
  constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
  if (seconds <= 0) return {};
  const auto tell = [seconds](std::int64_t unit, const char* fa, const char* en) -> Words {
    // The division rounds down, so 7199 seconds are "1 hour left". The lower limit of 1 matters
    // below a minute, where 30 seconds would otherwise give 0.
    const std::int64_t count = std::max<std::int64_t>(seconds / unit, 1);
    const std::string number = std::to_string(count) + " ";
    return {.fa = number + fa + " مانده", .en = number + en + (count == 1 ? " left" : "s left")};
  };
  if (seconds >= day) return tell(day, "روز", "day");
  return seconds >= hour ? tell(hour, "ساعت", "hour") : tell(minute, "دقیقه", "minute");
}

}  // namespace veloria
