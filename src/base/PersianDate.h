#pragma once

#include <string>

#include "base/DateTime.h"

namespace veloria {

// A day of the Persian solar calendar, whose years begin in spring.
struct PersianDate {
  int year = 0;
  int month = 0;
  int day = 0;

  // The day on which a moment lies, in the device's local time.
  static PersianDate Of(DateTime time);
  // Finds the date in a given Gregorian year on which a Persian day and month fall.
  static PersianDate Within(int globalYear, int month, int day);
  // The moment of noon on this date, in the device's local time.
  DateTime Moment() const;
  // The date as a text, such as "1405/10/01".
  std::string Text() const;
  // The Persian name of a month from 1 to 12; empty for any other number.
  static const char* MonthName(int month);
};

}  // namespace veloria
