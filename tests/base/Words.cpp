#include "base/Words.h"

#include <gtest/gtest.h>

namespace veloria {
namespace {

template <typename Text>
concept IsMadeWithoutNames = requires { Text{"سلام", "Hello"}; } || requires { Text("سلام", "Hello"); };
static_assert(!IsMadeWithoutNames<Words>, "nobody would see which language comes first");

TEST(Words, AreCutWhereTheyAreJoined) {
  EXPECT_EQ(Words::Split("Hello_سلام"), (Words{.fa = "سلام", .en = "Hello"}));
  EXPECT_EQ(Words::Split("VIP"), Words::Same("VIP"));
}

}  // namespace
}  // namespace veloria
