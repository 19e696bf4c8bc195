#include "base/PersianDate.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

namespace veloria {

namespace {

// The number of days in a year of the Persian calendar. Eight years in every 33 are leap years; this rule is right from
// the 12th to the 17th Persian century.
int LengthOf(int year) {
  constexpr int leapYears[] = {1, 5, 9, 13, 17, 22, 26, 30};
  return std::ranges::find(leapYears, year % 33) != std::end(leapYears) ? 366 : 365;
}

}  // namespace

PersianDate PersianDate::Of(DateTime time) {
  using namespace std::chrono;
  const DateTime::Fields local = time.Local();
  const year_month_day date(std::chrono::year(local.year), std::chrono::month(static_cast<unsigned>(local.month)),
                            std::chrono::day(static_cast<unsigned>(local.day)));
  int persianYear = 1348;
  // The number of days from the first day of the Persian year `persianYear` to `date`.
  int days = static_cast<int>((sys_days(date) - sys_days(1969y / March / 21)).count());
  while (days < 0) days += LengthOf(--persianYear);
  while (days >= LengthOf(persianYear)) days -= LengthOf(persianYear++);
  // The first six months of the Persian year have 31 days, and the later ones are shorter.
  if (days < 186) return {persianYear, days / 31 + 1, days % 31 + 1};
  return {persianYear, (days - 186) / 30 + 7, (days - 186) % 30 + 1};
}

PersianDate PersianDate::Within(int globalYear, int month, int day) {
  PersianDate date{Of(DateTime::FromLocal(globalYear, 1, 1, 12)).year, month, day};
  if (date.Moment().Local().year < globalYear) ++date.year;
  return date;
}

DateTime PersianDate::Moment() const {
  using namespace std::chrono;
  int days = (month <= 7 ? (month - 1) * 31 : 186 + (month - 7) * 30) + day - 1;
  for (int past = 1348; past < year; ++past) days += LengthOf(past);
  const year_month_day date(sys_days(1969y / March / 21) + std::chrono::days(days));
  return DateTime::FromLocal(static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
                             static_cast<int>(static_cast<unsigned>(date.day())), 12);
}

std::string PersianDate::Text() const {
  char text[32];
  std::snprintf(text, sizeof text, "%04d/%02d/%02d", year, month, day);
  return text;
}

const char* PersianDate::MonthName(int month) {
  constexpr const char* names[] = {"",    "فروردین", "اردیبهشت", "خرداد", "تیر",  "مرداد", "شهریور",
                                   "مهر", "آبان",    "آذر",      "دی",    "بهمن", "اسفند"};
  return month >= 1 && month <= 12 ? names[month] : "";
}

}  // namespace veloria
