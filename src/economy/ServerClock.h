#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "base/DateTime.h"

namespace veloria {

// The server's time, by which days are counted: turning this device's clock brings no second gift.
class ServerClock {
 public:
  // As this run knows it: what was told last, and what has passed since.
  static DateTime Now();
  // Whole seconds until a moment that is told in seconds since 1970; 0 when it is over.
  static std::int64_t SecondsUntil(std::int64_t moment);
  // The seconds between a moment and now. What lies far ahead was noted while the clock was wrong, and is as old as
  // what lies far back: else a pause that began then would last until that day.
  static double AgeOf(DateTime moment);
  // Asks the server. Without an answer `onError` is called, and what was known goes on.
  static void Ask(std::function<void()> onAnswer, std::function<void()> onError = {});

  // Dates in the form and zone in which the server reads and writes them. The earliest date there is for an empty or
  // unreadable text.
  static std::string Write(DateTime time);
  static DateTime Read(const std::string& text);
};

}  // namespace veloria
