/*
 * Checks how numbers, typed texts and times are turned into words or judged as valid. Most tests
 * run a table of inputs and expected results through one function. Texts about time exist in
 * Persian and English: the countdown functions return both at once, while TimeUtil follows the
 * language that is set at the moment of the call.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/World.h"
#include "engine/text/RemainingTime.h"
#include "engine/text/StringExtensionsUtil.h"
#include "engine/text/TimeUtil.h"
#include "engine/ui/Language.h"
#include "tests/PretendedTime.h"

namespace veloria {
namespace {

using Util = StringExtensionsUtil;

// Thousands get at most one decimal, which is rounded: 1050 becomes 1.1K and 99999 becomes 100K.
// From 100000 on the rest is cut off, so 999999 stays 999K and doesn't turn into 1000K. A negative
// number is written in full with commas.
TEST(ShortNumbers, KeepTwoOrThreeDigits) {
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
                        {Util::IsValidEmailAddress, "a b@c.com", false},
                        {Util::IsValidEmailAddressWithMailClass, "Sara <a+b@c>", true},
                        {Util::IsValidEmailAddressWithMailClass, "a b@c.com", false},
                        {Util::IsValidEmailAddressWithMailClass, "@c.com", false}};
  for (const Case& each : cases) EXPECT_EQ(each.check(each.text), each.isGood) << each.text;
}

// The second loop doesn't fix what comes out for a wrong number, but it must not pass as valid. A
// digit too few, a digit too many, a foreign country code, words and an empty text are tried.
TEST(TypedTexts, PhoneNumbersMayBeWrittenAsPeopleDo) {
  for (const char* text : {"0912 123 4567", "+98 912 123 4567", "۰۹۱۲-۱۲۳-۴۵۶۷", "0098 (912) 1234567", "9121234567 "}) {
    EXPECT_EQ(Util::NationalPhoneNumber(text), "09121234567") << text;
  }
  for (const char* wrong : {"0912 123 456", "+1 912 123 4567", "0912 123 45678", "call 0912", ""}) {
    EXPECT_FALSE(Util::IsValidPhoneNumber(Util::NationalPhoneNumber(wrong))) << wrong;
  }
}

// The family is one emoji made of several, held together by invisible joiners, and these must go
// with it. The Persian word after it contains an invisible non-joiner, which belongs to its
// spelling and must stay. The spaces around a removed emoji stay too, which leaves two in a row.
TEST(TypedTexts, LoseTheirEmojiAndNothingElse) {
  EXPECT_EQ(Util::RemoveEmoji("سلام 👨‍👩‍👧🏽 می‌خواهم ❤️!"),
            "سلام  می‌خواهم !");
}

TEST(RandomAmounts, AreMultiplesWithinTheirLimits) {
  World world;
  std::set<int> drawn;
  // Draws often enough that both limits and the 50 between them practically must turn up.
  for (int i = 0; i < 500; ++i) drawn.insert(NumberExtensionsUtil::GetRandomRoundedByMultiplier(0, 100, 50));
  EXPECT_EQ(drawn, (std::set{0, 50, 100}));
  // Neither of the next two ranges contains a multiple of 20. From 28 to 29 the result is 20,
  // below the range, and from 18 to 19 it is the upper limit.
  EXPECT_EQ(NumberExtensionsUtil::GetRandomRoundedByMultiplier(28, 29, 20), 20);
  EXPECT_EQ(NumberExtensionsUtil::GetRandomRoundedByMultiplier(18, 19, 20), 19);
  EXPECT_EQ(NumberExtensionsUtil::GetRandomRoundedByMultiplier(18.5f, 18.5f, 20), 18.5f);
}

TEST(RemainingTime, LeavesOutWhatIsOver) {
  struct Case {
    int seconds;
    const char *fa, *en;
  };
  // A negative time counts as over. The last case is 12 days (1036800 s), 3 hours (10800 s), 4
  // minutes and 5 seconds; Persian leaves out the minutes from one day on, and hours that are
  // zero, while English keeps every part.
  for (const auto& [seconds, fa, en] : {Case{-1, "00:00", "00m:00"},
                                        {303, "05:03", "05m:03"},
                                        {3599, "59:59", "59m:59"},
                                        {3725, "1:02:05", "1h:02m:05"},
                                        {86399, "23:59:59", "23h:59m:59"},
                                        {86400, "1 روز", "1d:00h:00m:00"},
                                        {1047845, "12 روز و 3 ساعت", "12d:03h:04m:05"}}) {
    EXPECT_EQ(CountdownWords(seconds).fa, fa);
    EXPECT_EQ(CountdownWords(seconds).en, en);
  }
  // Time left is cut down to whole units, so 3599 s are 59 minutes, but 30 s still count as one
  // minute. Nothing is said at zero.
  const std::pair<int, const char*> words[] = {{0, ""},
                                               {30, "1 minute left"},
                                               {3599, "59 minutes left"},
                                               {3600, "1 hour left"},
                                               {86399, "23 hours left"},
                                               {3 * 86400, "3 days left"}};
  for (const auto& [seconds, text] : words) EXPECT_EQ(TellTimeLeft(seconds).en, text);
  EXPECT_EQ(TellTimeUntil(0).en, "");
  EXPECT_EQ(TellTimeUntil(23 * 3600).en, "In 23 hours");
}

TEST(PastTimes, AreNamedByTheirDay) {
  World world;
  // Ten minutes after midnight, five minutes ago is still today, but twenty minutes ago is
  // yesterday at 23:50. What counts is the date and not the number of hours.
  const DateTime midnight = DateTime::FromLocal(2026, 3, 22, 0, 10);
  const PretendedTime now(midnight);
  const std::pair<double, std::pair<const char*, const char*>> cases[] = {
      {-30, {"Just now", "همین حالا"}},
      {-5 * 60, {"Today", "امروز"}},
      {-20 * 60, {"Yesterday", "دیروز"}},
      {-36 * 60 * 60, {"2026/03/20", "1404/12/29"}}};
  for (const auto& [seconds, texts] : cases) {
    SetLanguage(Language::English);
    EXPECT_EQ(TimeUtil::GetRelativeTimeText(midnight.Plus(seconds)), texts.first);
    SetLanguage(Language::Persian);
    EXPECT_EQ(TimeUtil::GetRelativeTimeText(midnight.Plus(seconds)), texts.second);
  }
  // The day comes first and the month second. A month 13 gives an empty text.
  EXPECT_EQ(BirthDayUtil::GetBirthDayInPersianDate(5, 12), "5 اسفند");
  EXPECT_EQ(BirthDayUtil::GetBirthDayInGlobal(5, 13), "");
}

}  // namespace
}  // namespace veloria
