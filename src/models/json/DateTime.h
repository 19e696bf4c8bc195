#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace veloria::models {

// A moment, together with the time zone of the clock that told it. Two values are equal if they mean the same moment.
struct DateTime {
  // The moment, in steps of 100 nanoseconds since 1970. The default is the first day of the year 1, which stands for
  // "never".
  std::int64_t ticks = -621355968000000000;
  int offsetMinutes = 0;

  // Returns the present time of the device's clock, with the device's time zone.
  static DateTime Now();
  static DateTime FromUnixMilliseconds(std::int64_t milliseconds) { return {milliseconds * 10000}; }
  std::int64_t UnixMilliseconds() const { return ticks / 10000; }

  // Writes the moment in ISO 8601 with its time zone: 2024-03-15T18:30:00.25+03:30.
  std::string ToString() const;
  // Reads a date in the form that `ToString` writes. "Z" or a missing time zone means UTC. Gives nothing for any other
  // text.
  static std::optional<DateTime> Parse(std::string_view text);

  bool operator==(const DateTime& other) const { return ticks == other.ticks; }
};

}  // namespace veloria::models
