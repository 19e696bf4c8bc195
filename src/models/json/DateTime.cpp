/*
 * Converts moments between text in ISO 8601 and ticks of 100 nanoseconds. The ticks count in UTC,
 * with the time zone's offset kept beside them: writing adds the offset to get the local clock
 * time, and parsing subtracts it again. Parsing sends the whole text through one scanner and looks
 * at its `good` flag once, at the end.
 */
#include "models/json/DateTime.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>

namespace veloria::models {

namespace {

using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
constexpr std::int64_t ticksPerSecond = 10'000'000;
constexpr std::int64_t ticksPerMinute = 60 * ticksPerSecond;

// Reads a date from a text, one part after the other. `good` becomes false as soon as a part has the wrong form.
struct Scanner {
  std::string_view rest;
  bool good = true;

  bool IsDigit() const { return !rest.empty() && rest.front() >= '0' && rest.front() <= '9'; }
  bool Take(char expected) {
    if (rest.empty() || rest.front() != expected) return false;
    rest.remove_prefix(1);
    return true;
  }
  // A missing digit counts as 0 and consumes nothing, so a caller can go on reading and check
  // `good` later.
  int Digit() {
    if (!IsDigit()) {
      good = false;
      return 0;
    }
    const int digit = rest.front() - '0';
    rest.remove_prefix(1);
    return digit;
  }
  // Reads a number with exactly this many digits. If a `separator` is given, that character must come before the
  // number.
  int Number(char separator, int digits, int lowest, int highest) {
    if (separator != 0 && !Take(separator)) good = false;
    int number = 0;
    for (int i = 0; i < digits; ++i) number = number * 10 + Digit();
    good = good && number >= lowest && number <= highest;
    return number;
  }
  // Reads the fraction of a second in units of 100 nanoseconds. Further digits are dropped.
  std::int64_t Fraction() {
    std::int64_t ticks = 0;
    std::int64_t unit = ticksPerSecond / 10;
    // At least one digit must follow the point. The digits 25 give 2 * 1,000,000 + 5 * 100,000 =
    // 2,500,000 ticks. After the seventh digit `unit` is 0, so later ones add nothing.
    do {
      ticks += Digit() * unit;
      unit /= 10;
    } while (IsDigit());
    return ticks;
  }
};

}  // namespace

DateTime DateTime::Now() {
  const std::time_t seconds = std::time(nullptr);
  std::tm local{};
  localtime_r(&seconds, &local);
  // The clock is read in whole seconds, so the result has no fraction. `tm_gmtoff` is in seconds,
  // the offset in minutes.
  return {seconds * ticksPerSecond, static_cast<int>(local.tm_gmtoff / 60)};
}

std::string DateTime::ToString() const {
  const Ticks local(ticks + offsetMinutes * ticksPerMinute);
  // Rounding down, not toward zero, keeps the time of day from being negative before 1970: tick -1
  // belongs to the day before, at 23:59:59.9999999.
  const auto day = std::chrono::floor<std::chrono::days>(local);
  const std::chrono::year_month_day date{std::chrono::sys_days(day)};
  const std::int64_t time = (local - day).count();
  const auto seconds = static_cast<int>(time / ticksPerSecond);
  char buffer[64];
  int length = std::snprintf(buffer, sizeof buffer, "%04d-%02u-%02uT%02d:%02d:%02d", static_cast<int>(date.year()),
                             static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), seconds / 3600,
                             seconds / 60 % 60, seconds % 60);
  if (const auto fraction = static_cast<int>(time % ticksPerSecond)) {
    // 2,500,000 ticks are written as .2500000 and cut to .25. The cutting ends at a digit because
    // the fraction isn't 0 here.
    length += std::snprintf(buffer + length, sizeof buffer - length, ".%07d", fraction);
    while (buffer[length - 1] == '0') --length;
  }
  // The sign is written apart from the hours. An offset of -30 minutes has 0 hours, which would
  // lose the minus.
  const int offset = std::abs(offsetMinutes);
  length += std::snprintf(buffer + length, sizeof buffer - length, "%c%02d:%02d", offsetMinutes < 0 ? '-' : '+',
                          offset / 60, offset % 60);
  return {buffer, static_cast<std::size_t>(length)};
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  Scanner in{text};
  const std::chrono::year year(in.Number(0, 4, 1, 9999));
  const std::chrono::month month(in.Number('-', 2, 1, 12));
  const std::chrono::year_month_day date(year, month, std::chrono::day(in.Number('-', 2, 1, 31)));
  std::int64_t seconds = in.Number('T', 2, 0, 23) * 3600;
  seconds += in.Number(':', 2, 0, 59) * 60;
  seconds += in.Number(':', 2, 0, 59);
  const std::int64_t fraction = in.Take('.') ? in.Fraction() : 0;
  int offset = 0;
  if (!in.rest.empty() && !in.Take('Z')) {
    // Any character but a minus is taken for a plus here, and `Number` then refuses it if it isn't
    // one.
    const char sign = in.rest.front() == '-' ? '-' : '+';
    offset = in.Number(sign, 2, 0, 14) * 60;
    offset += in.Number(':', 2, 0, 59);
    if (sign == '-') offset = -offset;
  }
  // `date.ok()` catches days that the range 1 to 31 lets through, such as February 30.
  if (!in.good || !in.rest.empty() || !date.ok()) return std::nullopt;
  const Ticks day = std::chrono::sys_days(date).time_since_epoch();
  // 18:30 with the offset +03:30 (210 minutes) becomes 15:00 UTC.
  return DateTime{day.count() + seconds * ticksPerSecond + fraction - offset * ticksPerMinute, offset};
}

}  // namespace veloria::models
