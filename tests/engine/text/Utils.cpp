/*
 * Checks small helpers: random names and lists, the network address of the machine, two opposite
 * buttons, query strings, line breaks and word tables. Word tables are read once from XML, and the
 * filters are then tried on that same table.
 */
#include "engine/text/Utils.h"

#include <gmock/gmock.h>

#include "base/Error.h"
#include "engine/text/WordTable.h"

namespace veloria {
namespace {

using testing::ElementsAre;
using testing::MatchesRegex;
using testing::Pair;

// Pairs of a digit and a letter, at most 12 characters, make up to six pairs. The fixed seed
// repeats the same names in each run.
TEST(Utils, ShortNamesMixDigitsAndLetters) {
  Random random(4);
  for (int i = 0; i < 50; ++i) {
    const std::string id = Utils::CreateId(random);
    EXPECT_THAT(id, MatchesRegex("([0-9][a-z])+"));
    EXPECT_LE(id.size(), 12u);
  }
  EXPECT_THAT(Utils::RandomList(4, random), testing::UnorderedElementsAre(0, 1, 2, 3));
  // Nine letters are asked for, but there are only three to give.
  EXPECT_EQ(Utils::RandomList("abc", 9, random).size(), 3u);
}

// The address may be empty, since a machine can lack a network device.
TEST(Utils, AMachineIsKnownByItsNetworkDevice) { EXPECT_THAT(Utils::GetMacAddress(), MatchesRegex("([0-9A-F]{12})?")); }

// `sign` carries the memory from one step to the next. When both buttons are down, the one that
// was not down in the step before decides, and letting it go brings the other one back.
TEST(Utils, TheButtonPressedLaterWins) {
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
  EXPECT_EQ(WordSplitter::SplitTheWord("one two three four five", 2), "one two\nthree four\nfive");
  EXPECT_EQ(WordSplitter::SplitTheWord("one two", 0), "one two");
}

TEST(Utils, WordTablesKeepTheFirstOfEqualWords) {
  const WordTable words = XML_Parse(
      "<Table><Row><string> ab </string><string>1</string></Row><Row><string>ac</string><string>2</string></Row>"
      "<Row><string>ab</string><string>3</string></Row><Row><string>سلام</string><string>4</string></Row></Table>");
  EXPECT_THAT(words, ElementsAre(Pair("ab", "1"), Pair("ac", "2"), Pair("سلام", "4")));
  EXPECT_THAT(RemoveUselessWords(4, 3, words), ElementsAre(Pair("سلام", "4")));
  EXPECT_THAT(RemoveWordsWith("a", words), ElementsAre(Pair("سلام", "4")));
  // Turning c into b makes a second "ab" out of "ac", and the first one keeps its value 1.
  EXPECT_THAT(ReplaceWordsAlphabet("c", "b", words), ElementsAre(Pair("ab", "1"), Pair("سلام", "4")));
  EXPECT_THROW(XML_Parse("<Table><Row><string>ab</string></Row></Table>"), Error);
}

}  // namespace
}  // namespace veloria
