/*
 * Splits a countdown into days, hours, minutes and seconds, and writes it from the largest unit
 * that it reaches, but at least from minutes.
 */
#include "text/TimeText.h"

#include <cstdio>

namespace veloria {

std::string CountdownText(int seconds) {
  constexpr int hour = 3600;
  constexpr int day = 24 * hour;
  const int days = seconds / day;
  const int hours = seconds % day / hour;
  const int minutes = seconds % hour / 60;
  const int rest = seconds % 60;
  // Even the largest 32-bit count fits: 2147483647 seconds give "24855d:03h:14m:07", 17 characters
  // and the closing zero.
  char text[64];
  if (seconds >= day) {
    std::snprintf(text, sizeof text, seconds >= 10 * day ? "%02dd:%02dh:%02dm:%02d" : "%dd:%02dh:%02dm:%02d", days,
                  hours, minutes, rest);
  } else if (seconds >= hour) {
    std::snprintf(text, sizeof text, seconds >= 10 * hour ? "%02dh:%02dm:%02d" : "%dh:%02dm:%02d", hours, minutes,
                  rest);
  } else {
    std::snprintf(text, sizeof text, "%02dm:%02d", minutes, rest);
  }
  return text;
}

}  // namespace veloria
