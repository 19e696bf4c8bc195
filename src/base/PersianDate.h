#pragma once

#include <string>

#include "base/DateTime.h"

namespace veloria {

// A day of the Persian (solar) calendar, on which years begin in spring.
struct PersianDate {
  int year = 0;
  int month = 0;
  int day = 0;

  // The day of a moment in the device's local time.
  static PersianDate Of(DateTime time);
  // The day that a year of the other calendar has by this name.
  static PersianDate Within(int globalYear, int month, int day);
  // Noon of the day, in the device's local time.
  DateTime Moment() const;
  // "1405/10/01".
  std::string Text() const;
  // The name of a month from 1 to 12; empty for any other.
  static const char* MonthName(int month);
};

}  // namespace veloria
