#include "engine/text/TimeUtil.h"

#include "base/PersianDate.h"
#include "engine/ui/Language.h"

namespace veloria {

std::string TimeUtil::GetRelativeTimeText(DateTime time) {
  constexpr double day = 24 * 60 * 60;
  constexpr const char* datePattern = "yyyy/MM/dd";
  const bool isFarsi = PresentLanguage() == Language::Persian;
  const DateTime now = DateTime::Now();
  const std::string date = time.Format(datePattern);
  if (now.SecondsSince(time) < 60) return isFarsi ? "همین حالا" : "Just now";
  if (date == now.Format(datePattern)) return isFarsi ? "امروز" : "Today";
  if (date == now.Plus(-day).Format(datePattern)) return isFarsi ? "دیروز" : "Yesterday";
  return isFarsi ? PersianDate::Of(time).Text() : date;
}

std::string BirthDayUtil::GetBirthDayInPersianDate(int day, int month) {
  const std::string name = PersianDate::MonthName(month);
  return name.empty() ? "" : std::to_string(day) + " " + name;
}

std::string BirthDayUtil::GetBirthDayInGlobal(int day, int month) {
  constexpr const char* names[] = {"January", "February", "March",     "April",   "May",      "June",
                                   "July",    "August",   "September", "October", "November", "December"};
  return month < 1 || month > 12 ? "" : std::to_string(day) + " " + names[month - 1];
}

}  // namespace veloria
