/*
 * Checks with tables of examples how numbers are shortened for display and which typed names,
 * phone numbers and email addresses are accepted.
 */
#include <gtest/gtest.h>

#include "app/text/StringExtensionsUtil.h"

namespace veloria {
namespace {

using Util = StringExtensionsUtil;

TEST(ShortNumbers, KeepTwoOrThreeDigits) {
  // Below 100,000 one decimal is rounded, so 1050 becomes 1.1K and 99999 becomes 100K. From there
  // to a million the rest is cut off, so 999999 stays 999K and never reads 1000K. Negative numbers
  // aren't shortened.
  const std::pair<std::int64_t, const char*> cases[] = {
      {999, "999"},     {1000, "1K"},     {1050, "1.1K"},  {99999, "100K"},   {100000, "100K"},
      {123456, "123K"}, {999999, "999K"}, {1000000, "1M"}, {2500000, "2.5M"}, {-1234, "-1,234"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(Util::FormatNumber(number), text);
}

TEST(TypedTexts, AreChecked) {
  struct Case {
    bool (*check)(std::string_view);
    const char* text;
    bool isGood;
  };
  // Each refused text breaks one rule, such as a phone number without its leading 0, or an address
  // whose last part has a single letter.
  const Case cases[] = {{Util::IsEnglishName, "Sara_9-x", true},
                        {Util::IsEnglishName, "Sara 9", false},
                        {Util::IsEnglishName, "سارا", false},
                        {Util::IsEnglishName, "", false},
                        {Util::IsValidPhoneNumber, "09121234567", true},
                        {Util::IsValidPhoneNumber, "9121234567", false},
                        {Util::IsValidPhoneNumber, "+989121234567", false},
                        {Util::IsValidPhoneNumber, "0912123456x", false},
                        {Util::IsValidEmailAddress, "a.b@c-d.co.uk", true},
                        {Util::IsValidEmailAddress, "a@b", false},
                        {Util::IsValidEmailAddress, "a@b.c", false},
                        {Util::IsValidEmailAddress, "a@b.com.", false},
                        {Util::IsValidEmailAddress, "@b.com", false},
                        {Util::IsValidEmailAddress, "a b@c.com", false}};
  for (const Case& each : cases) EXPECT_EQ(each.check(each.text), each.isGood) << each.text;
}

}  // namespace
}  // namespace veloria
