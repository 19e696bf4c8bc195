#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "base/DateTime.h"

namespace veloria {

// The server's time, by which days are counted. So changing the clock of this device doesn't bring a second gift.
class ServerClock {
 public:
  // The server's present time: the time that it has told last, plus the time since then.
  static DateTime Now();
  // The whole seconds until a moment, which is given in seconds since 1970. 0 if it has passed.
  static std::int64_t SecondsUntil(std::int64_t moment);
  // The seconds since a moment. A moment in the far future was noted while the clock was wrong, and counts as long ago.
  // Otherwise a waiting time that began then would last for years.
  static double AgeOf(DateTime moment);
  // Asks the server for the time. If there is no answer, `onError` is called, and the time that is already known is
  // used.
  static void Ask(std::function<void()> onAnswer, std::function<void()> onError = {});

  // These functions write and read dates in the server's format and time zone. An empty or unreadable text gives the
  // earliest possible date.
  static std::string Write(DateTime time);
  static DateTime Read(const std::string& text);
};

}  // namespace veloria
