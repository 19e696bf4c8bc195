#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace veloria {

// A moment in time. It is kept in milliseconds since 1970 (UTC), and read and written in the device's local time.
class DateTime {
 public:
  DateTime() = default;
  explicit DateTime(std::int64_t milliseconds) : milliseconds_(milliseconds) {}
  static DateTime FromUnixSeconds(double seconds);
  // The moment of a local date and time. Months and days count from 1.
  static DateTime FromLocal(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

  static DateTime Now();
  // Adds this many seconds to the current time that `Now` returns, so that tests can pretend that days have passed.
  static void SetOffset(double seconds);

  struct Fields {
    int year, month, day, hour, minute, second;
  };
  Fields Local() const;
  double UnixSeconds() const { return static_cast<double>(milliseconds_) / 1000; }
  std::int64_t Milliseconds() const { return milliseconds_; }
  DateTime Plus(double seconds) const;
  double SecondsSince(DateTime earlier) const { return UnixSeconds() - earlier.UnixSeconds(); }

  // Writes the local time by a pattern. The fields are yyyy yy MM M dd d HH H hh h mm m ss s, and tt for AM or PM; all
  // other characters are copied.
  std::string Format(std::string_view pattern) const;
  // Writes the moment in UTC, as servers do.
  std::string FormatUtc(std::string_view pattern) const;
  // Reads a local time. Gives nothing unless the whole text fits the pattern.
  static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern);
  // Reads a time that was written in UTC.
  static std::optional<DateTime> ParseUtc(std::string_view text, std::string_view pattern);

  auto operator<=>(const DateTime&) const = default;

 private:
  std::int64_t milliseconds_ = 0;
};

// The date pattern that the game uses in its preferences.
inline constexpr std::string_view storedDatePattern = "MM/dd/yyyy HH:mm:ss";

}  // namespace veloria
