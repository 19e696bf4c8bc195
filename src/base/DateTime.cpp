#include "base/DateTime.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>

namespace veloria {

namespace {

std::atomic<double> offset = 0;

// Takes the next part of a date pattern off its front: a run of one letter, such as "yyyy", or a single other
// character.
std::string_view TakeToken(std::string_view& pattern) {
  std::size_t length = 1;
  if (std::string_view("yMdHhmst").find(pattern[0]) != std::string_view::npos) {
    while (length < pattern.size() && pattern[length] == pattern[0]) ++length;
  }
  const std::string_view token = pattern.substr(0, length);
  pattern.remove_prefix(length);
  return token;
}

std::tm Calendar(const DateTime::Fields& f) {
  std::tm calendar{};
  calendar.tm_year = f.year - 1900;
  calendar.tm_mon = f.month - 1;
  calendar.tm_mday = f.day;
  calendar.tm_hour = f.hour;
  calendar.tm_min = f.minute;
  calendar.tm_sec = f.second;
  calendar.tm_isdst = -1;
  return calendar;
}

// Splits a time into year, month, day, hour, minute and second. `split` is the system function that does so for the
// device's time zone or for UTC.
DateTime::Fields Split(DateTime time, std::tm* (*split)(const std::time_t*, std::tm*)) {
  const auto seconds = static_cast<std::time_t>(std::floor(time.UnixSeconds()));
  std::tm f{};
  split(&seconds, &f);
  return {f.tm_year + 1900, f.tm_mon + 1, f.tm_mday, f.tm_hour, f.tm_min, f.tm_sec};
}

std::string Write(const DateTime::Fields& f, std::string_view pattern) {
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

std::optional<DateTime> Read(std::string_view text, std::string_view pattern, std::time_t (*join)(std::tm*)) {
  DateTime::Fields f{1970, 1, 1, 0, 0, 0};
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
    // In a date pattern, a field of one letter such as "d" stands for one or two digits. A longer field such as "dd"
    // stands for as many digits as it has letters.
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
  std::tm calendar = Calendar(f);
  const std::time_t seconds = join(&calendar);
  // The system silently converts a date such as 31 June into 1 July. So if the date has changed here, the text named a
  // date that doesn't exist.
  if (calendar.tm_year + 1900 != f.year || calendar.tm_mday != f.day || f.hour > 23 || f.minute > 59 || f.second > 59) {
    return std::nullopt;
  }
  return DateTime(static_cast<std::int64_t>(seconds) * 1000);
}

}  // namespace

DateTime DateTime::FromUnixSeconds(double seconds) { return DateTime(std::llround(seconds * 1000)); }

DateTime DateTime::FromLocal(int year, int month, int day, int hour, int minute, int second) {
  std::tm calendar = Calendar({year, month, day, hour, minute, second});
  return DateTime(static_cast<std::int64_t>(std::mktime(&calendar)) * 1000);
}

DateTime DateTime::Now() {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return DateTime(std::chrono::duration_cast<std::chrono::milliseconds>(now).count()).Plus(offset);
}

void DateTime::SetOffset(double seconds) { offset = seconds; }

DateTime::Fields DateTime::Local() const { return Split(*this, localtime_r); }

DateTime DateTime::Plus(double seconds) const { return DateTime(milliseconds_ + std::llround(seconds * 1000)); }

std::string DateTime::Format(std::string_view pattern) const { return Write(Local(), pattern); }

std::string DateTime::FormatUtc(std::string_view pattern) const { return Write(Split(*this, gmtime_r), pattern); }

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
  return Read(text, pattern, std::mktime);
}

std::optional<DateTime> DateTime::ParseUtc(std::string_view text, std::string_view pattern) {
  return Read(text, pattern, timegm);
}

}  // namespace veloria
