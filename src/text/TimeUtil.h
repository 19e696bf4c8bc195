#pragma once

#include <string>

#include "base/DateTime.h"

namespace veloria {

// Dates as people read them, in the present language.
class TimeUtil {
 public:
  // "Just now", "Today", "Yesterday", and then the date.
  static std::string GetRelativeTimeText(DateTime time);
};

class BirthDayUtil {
 public:
  // A day and a month of the Persian calendar, or of the other one. Empty when there is no such month.
  static std::string GetBirthDayInPersianDate(int day, int month);
  static std::string GetBirthDayInGlobal(int day, int month);
};

}  // namespace veloria
