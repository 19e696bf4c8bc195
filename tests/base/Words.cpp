/*
 * Texts in two languages are cut from one string, either at an underscore or at a line of three
 * hyphens; without such a mark both languages get the same text.
 */
#include "base/Words.h"

#include <gtest/gtest.h>

#include "base/BothWords.h"

namespace veloria {
namespace {

// True if a type can be built from two bare texts, with braces or with parentheses; Words must
// refuse both.
template <typename Text>
concept IsMadeWithoutNames = requires { Text{"سلام", "Hello"}; } || requires { Text("سلام", "Hello"); };
static_assert(!IsMadeWithoutNames<Words>, "nobody would see which language comes first");

TEST(Words, AreCutWhereTheyAreJoined) {
  // English stands before the underscore and Persian after it.
  EXPECT_EQ(Words::Split("Hello_سلام"), (Words{.fa = "سلام", .en = "Hello"}));
  EXPECT_EQ(Words::Split("VIP"), Words::Same("VIP"));
}

TEST(Words, OfALongTextStandWithoutTheBlankLinesAroundThem) {
  EXPECT_EQ(BothWords("یک\nدو\n\n---\n\nOne\nTwo\n"), (Words{.fa = "یک\nدو", .en = "One\nTwo"}));
  EXPECT_EQ(BothWords("یک\r\n---\r\nOne\r\n"), (Words{.fa = "یک", .en = "One"}));
  EXPECT_EQ(BothWords("یک\n"), Words::Same("یک"));
}

}  // namespace
}  // namespace veloria
