#include "engine/text/RemainingTime.h"

#include <algorithm>

#include "engine/ui/Language.h"

namespace veloria {

namespace {

// Writes a time above 0 as a single number: "3 days", on the last day in hours, and in the last hour in minutes.
Words RoundTime(std::int64_t seconds) {
  constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
  const auto tell = [seconds](std::int64_t unit, const char* fa, const char* en) -> Words {
    const std::int64_t count = std::max<std::int64_t>(seconds / unit, 1);
    const std::string number = std::to_string(count) + " ";
    return {.fa = number + fa, .en = number + en + (count == 1 ? "" : "s")};
  };
  if (seconds >= day) return tell(day, "روز", "day");
  return seconds >= hour ? tell(hour, "ساعت", "hour") : tell(minute, "دقیقه", "minute");
}

}  // namespace

Words CountdownWords(std::int64_t seconds) {
  seconds = std::max<std::int64_t>(seconds, 0);
  const auto two = [](std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  const std::int64_t days = seconds / 86400, hours = seconds / 3600 % 24;
  const std::string minute = two(seconds / 60 % 60), second = two(seconds % 60);
  const std::string minutes = minute + "m:" + second;
  if (days > 0) {
    const std::string rest = hours > 0 ? " و " + std::to_string(hours) + " ساعت" : "";
    return {.fa = std::to_string(days) + " روز" + rest,
            .en = std::to_string(days) + "d:" + two(hours) + "h:" + minutes};
  }
  const std::string hour = std::to_string(hours);
  if (hours > 0) return {.fa = hour + ":" + minute + ":" + second, .en = hour + "h:" + minutes};
  return {.fa = minute + ":" + second, .en = minutes};
}

std::string GetTimeInString(std::int64_t seconds) { return Present(CountdownWords(seconds)); }

Words TellTimeLeft(std::int64_t seconds) {
  if (seconds <= 0) return {};
  const Words time = RoundTime(seconds);
  return {.fa = time.fa + " مانده", .en = time.en + " left"};
}

Words TellTimeUntil(std::int64_t seconds) {
  if (seconds <= 0) return {};
  const Words time = RoundTime(seconds);
  return {.fa = time.fa + " دیگر", .en = "In " + time.en};
}

Words TimeOnSign(std::int64_t seconds) { return {.fa = TellTimeLeft(seconds).fa, .en = CountdownWords(seconds).en}; }

}  // namespace veloria
