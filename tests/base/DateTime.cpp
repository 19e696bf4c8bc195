#include "base/DateTime.h"

#include <gtest/gtest.h>

namespace veloria {
namespace {

TEST(DateTime, FormatsAndReadsPatterns) {
  const DateTime evening = DateTime::FromLocal(2026, 3, 5, 18, 5, 9);
  EXPECT_EQ(evening.Format(storedDatePattern), "03/05/2026 18:05:09");
  EXPECT_EQ(evening.Format("yyyy-M-d  h:mm:ss tt"), "2026-3-5  6:05:09 PM");
  EXPECT_EQ(DateTime::FromLocal(2026, 1, 1).Format("h:mm tt yy"), "12:00 AM 26");
  EXPECT_EQ(DateTime::Parse("03/05/2026 18:05:09", storedDatePattern), evening);
  EXPECT_EQ(DateTime::Parse("2026-3-5  6:05:09 PM", "yyyy-M-d  h:mm:ss tt"), evening);
  for (const char* wrong :
       {"", "3/5/2026 18:05:09", "02/31/2026 00:00:00", "03/05/2026 24:00:00", "03/05/2026 18:05:09 "}) {
    EXPECT_FALSE(DateTime::Parse(wrong, storedDatePattern)) << wrong;
  }
}

TEST(DateTime, TimesInUtcDontCareWhereOneLives) {
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  // Checks that a date in UTC can be read even if there is no such hour in local time, because the clocks are put
  // forward then.
  const std::string text = "03/29/2026 02:30:00";
  const std::optional<DateTime> time = DateTime::ParseUtc(text, storedDatePattern);
  EXPECT_EQ(time, DateTime(1774751400000));
  EXPECT_EQ(time.value_or(DateTime()).FormatUtc(storedDatePattern), text);
  unsetenv("TZ");
  tzset();
}

}  // namespace
}  // namespace veloria
