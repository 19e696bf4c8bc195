/*
 * Fixes how numbers are rounded and written: `most` and `least` bound the decimals, and zeros
 * beyond `least` are left out.
 */
#include "base/Numbers.h"

#include <gtest/gtest.h>

#include <limits>

namespace veloria {
namespace {

TEST(Numbers, Formats) {
  struct Case {
    double value;
    int most, least;
    const char* text;
  };
  // Rounding may carry into a new digit: 99.999 with one decimal gives 100, and 999.5 gives 1,000.
  // What rounds to zero loses its minus sign, as -0.04 does.
  for (const Case& c : {Case{1234567, 0, 0, "1,234,567"},
                        {1000, 2, 2, "1,000.00"},
                        {2.345, 2, 0, "2.35"},
                        {1.05, 1, 0, "1.1"},
                        {99.999, 1, 0, "100"},
                        {0.04, 1, 0, "0"},
                        {-0.04, 1, 0, "0"},
                        {-1500, 0, 0, "-1,500"},
                        {999.5, 0, 0, "1,000"},
                        {12.5, 2, 0, "12.5"},
                        {0, 2, 0, "0"},
                        {100, 0, 0, "100"}}) {
    EXPECT_EQ(FormatNumber(c.value, c.most, c.least), c.text) << c.value;
  }
  EXPECT_EQ(RoundHalfToEven(0.5), 0);
  EXPECT_EQ(RoundHalfToEven(1.5), 2);
  EXPECT_EQ(TruncateToInt(-2.9), -2);
  // Infinity fits no int. The result is fixed at the smallest one, where a plain cast would be
  // undefined.
  EXPECT_EQ(TruncateToInt(std::numeric_limits<double>::infinity()), std::numeric_limits<int>::min());
}

}  // namespace
}  // namespace veloria
