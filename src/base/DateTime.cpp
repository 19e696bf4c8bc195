#include "base/DateTime.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>

namespace veloria {

namespace {

std::atomic<double> offset = 0;

// The next run of one letter, or one other character.
std::string_view TakeToken(std::string_view& pattern) {
  std::size_t length = 1;
  if (std::string_view("yMdHhmst").find(pattern[0]) != std::string_view::npos) {
    while (length < pattern.size() && pattern[length] == pattern[0]) ++length;
  }
  const std::string_view token = pattern.substr(0, length);
  pattern.remove_prefix(length);
  return token;
}

}  // namespace

DateTime DateTime::FromUnixSeconds(double seconds) { return DateTime(std::llround(seconds * 1000)); }

DateTime DateTime::FromLocal(int year, int month, int day, int hour, int minute, int second) {
  std::tm fields{};
  fields.tm_year = year - 1900;
  fields.tm_mon = month - 1;
  fields.tm_mday = day;
  fields.tm_hour = hour;
  fields.tm_min = minute;
  fields.tm_sec = second;
  fields.tm_isdst = -1;
  return DateTime(static_cast<std::int64_t>(std::mktime(&fields)) * 1000);
}

DateTime DateTime::Now() {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return DateTime(std::chrono::duration_cast<std::chrono::milliseconds>(now).count()).Plus(offset);
}

void DateTime::SetOffset(double seconds) { offset = seconds; }

DateTime::Fields DateTime::Local() const {
  const auto seconds = static_cast<std::time_t>(std::floor(UnixSeconds()));
  std::tm fields{};
  localtime_r(&seconds, &fields);
  return {fields.tm_year + 1900, fields.tm_mon + 1, fields.tm_mday, fields.tm_hour, fields.tm_min, fields.tm_sec};
}

DateTime DateTime::Plus(double seconds) const { return DateTime(milliseconds_ + std::llround(seconds * 1000)); }

std::string DateTime::Format(std::string_view pattern) const {
  const Fields f = Local();
  std::string text;
  while (!pattern.empty()) {
    const std::string_view token = TakeToken(pattern);
    int value = 0;
    switch (token[0]) {
      case 'y':
        value = token.size() > 2 ? f.year : f.year % 100;
        break;
      case 'M':
        value = f.month;
        break;
      case 'd':
        value = f.day;
        break;
      case 'H':
        value = f.hour;
        break;
      case 'h':
        value = (f.hour + 11) % 12 + 1;
        break;
      case 'm':
        value = f.minute;
        break;
      case 's':
        value = f.second;
        break;
      case 't':
        text += f.hour < 12 ? "AM" : "PM";
        continue;
      default:
        text += token;
        continue;
    }
    char digits[16];
    std::snprintf(digits, sizeof digits, "%0*d", static_cast<int>(token.size()), value);
    text += digits;
  }
  return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
  Fields f{1970, 1, 1, 0, 0, 0};
  bool isAfternoon = false;
  bool hasHalves = false;
  while (!pattern.empty()) {
    const std::string_view token = TakeToken(pattern);
    if (token[0] == 't') {
      if (!text.starts_with("AM") && !text.starts_with("PM")) return std::nullopt;
      isAfternoon = text[0] == 'P';
      hasHalves = true;
      text.remove_prefix(2);
      continue;
    }
    if (std::string_view("yMdHhms").find(token[0]) == std::string_view::npos) {
      if (!text.starts_with(token)) return std::nullopt;
      text.remove_prefix(token.size());
      continue;
    }
    // A field of one letter takes one or two digits, a longer one as many as it has letters.
    const std::size_t most = token.size() == 1 ? 2 : token.size();
    std::size_t count = 0;
    int value = 0;
    while (count < most && count < text.size() && text[count] >= '0' && text[count] <= '9') {
      value = value * 10 + (text[count++] - '0');
    }
    if (count < token.size()) return std::nullopt;
    text.remove_prefix(count);
    switch (token[0]) {
      case 'y':
        f.year = token.size() > 2 ? value : 2000 + value;
        break;
      case 'M':
        f.month = value;
        break;
      case 'd':
        f.day = value;
        break;
      case 'm':
        f.minute = value;
        break;
      case 's':
        f.second = value;
        break;
      default:
        f.hour = value;
    }
  }
  if (hasHalves) f.hour = f.hour % 12 + (isAfternoon ? 12 : 0);
  if (!text.empty()) return std::nullopt;
  const DateTime made = FromLocal(f.year, f.month, f.day, f.hour, f.minute, f.second);
  // The calendar has carried 31 June on to July: no such date.
  const Fields back = made.Local();
  if (back.year != f.year || back.month != f.month || back.day != f.day || f.hour > 23 || f.minute > 59 ||
      f.second > 59) {
    return std::nullopt;
  }
  return made;
}

std::optional<DateTime> DateTime::ParseUtc(std::string_view text, std::string_view pattern) {
  const std::optional<DateTime> local = Parse(text, pattern);
  if (!local) return std::nullopt;
  const Fields f = local->Local();
  std::tm fields{};
  fields.tm_year = f.year - 1900;
  fields.tm_mon = f.month - 1;
  fields.tm_mday = f.day;
  fields.tm_hour = f.hour;
  fields.tm_min = f.minute;
  fields.tm_sec = f.second;
  return DateTime(static_cast<std::int64_t>(timegm(&fields)) * 1000);
}

}  // namespace veloria
