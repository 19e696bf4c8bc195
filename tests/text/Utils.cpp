/*
 * Checks random ids and lists, the sign made from two opposing buttons, and how query strings and
 * long texts are divided.
 */
#include "text/Utils.h"

#include <gmock/gmock.h>

namespace veloria {
namespace {

using testing::ElementsAre;
using testing::MatchesRegex;
using testing::Pair;

TEST(Utils, ShortNamesMixDigitsAndLetters) {
  Random random(4);
  for (int i = 0; i < 50; ++i) {
    const std::string id = Utils::CreateId(random);
    EXPECT_THAT(id, MatchesRegex("([0-9][a-z])+"));
    EXPECT_LE(id.size(), 12u);
  }
  EXPECT_THAT(Utils::RandomList(4, random), testing::UnorderedElementsAre(0, 1, 2, 3));
  // Nine are wanted, but the source has three letters, so three come back.
  EXPECT_EQ(Utils::RandomList("abc", 9, random).size(), 3u);
}

TEST(Utils, TheButtonPressedLaterWins) {
  // InputProcess keeps its memory here between steps. Both buttons together give -1 after 1, and 1
  // after -1.
  int sign = 0;
  const std::tuple<bool, bool, int> steps[] = {{true, false, 1},  {true, true, -1}, {true, false, 1}, {false, false, 0},
                                               {false, true, -1}, {true, true, 1},  {false, true, -1}};
  for (const auto& [positive, negative, value] : steps) {
    EXPECT_EQ(Utils::InputProcess(positive, negative, sign), value);
  }
}

TEST(Utils, QueriesAndRowsAreCutWhereTheyShould) {
  // A part without an equals sign becomes a value with an empty key.
  EXPECT_THAT(ParseQueryString("?a=1&b=%20x&c"), ElementsAre(Pair("a", "1"), Pair("b", " x"), Pair("", "c")));
  EXPECT_TRUE(ParseQueryString("").empty());
  EXPECT_EQ(WordSpliter::SplitTheWord("one two three four five", 2), "one two\nthree four\nfive");
  EXPECT_EQ(WordSpliter::SplitTheWord("one two", 0), "one two");
}

}  // namespace
}  // namespace veloria
