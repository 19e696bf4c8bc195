#include "base/PersianDate.h"

#include <gtest/gtest.h>

namespace veloria {
namespace {

TEST(PersianDates, FollowTheSun) {
  struct Case {
    int year, month, day;
    const char* persian;
  };
  const Case cases[] = {{2025, 3, 20, "1403/12/30"}, {2025, 3, 21, "1404/01/01"}, {2026, 12, 22, "1405/10/01"},
                        {2024, 9, 21, "1403/06/31"}, {2024, 9, 22, "1403/07/01"}, {1979, 2, 11, "1357/11/22"},
                        {1950, 3, 21, "1329/01/01"}, {1950, 3, 20, "1328/12/29"}};
  for (const Case& each : cases) {
    EXPECT_EQ(PersianDate::Of(DateTime::FromLocal(each.year, each.month, each.day)).Text(), each.persian);
  }
}

}  // namespace
}  // namespace veloria
