#pragma once

#include <string>

#include "base/DateTime.h"

namespace veloria {

// Writes dates for people, in the language that the game speaks now.
class TimeUtil {
 public:
  // Writes when something happened: "Just now", "Today" or "Yesterday", and for earlier moments the date.
  static std::string GetRelativeTimeText(DateTime time);
};

class BirthDayUtil {
 public:
  // Writes a birthday by the Persian or the Gregorian calendar. Gives an empty text if there is no such month.
  static std::string GetBirthDayInPersianDate(int day, int month);
  static std::string GetBirthDayInGlobal(int day, int month);
};

}  // namespace veloria
