/*
 * Converts known days and finds them again, with the turn of the year and the change from months
 * of 31 days to months of 30 as the edges.
 */
#include "base/PersianDate.h"

#include <gtest/gtest.h>

namespace veloria {
namespace {

TEST(PersianDates, FollowTheSun) {
  struct Case {
    int year, month, day;
    const char* persian;
  };
  // 1403 has a 30th day in month 12 and 1328 ends with the 29th, so both lengths of a year are
  // covered.
  const Case cases[] = {{2025, 3, 20, "1403/12/30"}, {2025, 3, 21, "1404/01/01"}, {2026, 12, 22, "1405/10/01"},
                        {2024, 9, 21, "1403/06/31"}, {2024, 9, 22, "1403/07/01"}, {1979, 2, 11, "1357/11/22"},
                        {1950, 3, 21, "1329/01/01"}, {1950, 3, 20, "1328/12/29"}};
  for (const Case& each : cases) {
    EXPECT_EQ(PersianDate::Of(DateTime::FromLocal(each.year, each.month, each.day)).Text(), each.persian);
  }
}

TEST(PersianDates, AreFoundAgainInThePresentYear) {
  for (int year = 2026; year < 2040; ++year) {
    for (int month = 1; month <= 12; ++month) {
      // The 1st of month 10 is 22 December 2026, so its 15th falls in January: one Gregorian year
      // takes its days from two Persian ones.
      const DateTime::Fields day = PersianDate::Within(year, month, 15).Moment().Local();
      const PersianDate again = PersianDate::Of(DateTime::FromLocal(year, day.month, day.day, 12));
      EXPECT_EQ(std::pair(again.month, again.day), std::pair(month, 15)) << year;
    }
  }
}

}  // namespace
}  // namespace veloria
