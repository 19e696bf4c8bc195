/*
 * Lays short tricks on a table and checks how hard the last card falls, given the trump and the
 * cards before it.
 */
#include "games/rules/Blow.h"
#include "Fixture.h"

namespace veloria::rules {
namespace {

// "K9 K10" hits because 10 beats 9, while "K9 K8" just lands. "KA P2" strikes with a trump, but
// after P3 the same P2 only lands.
TEST(Blow, IsAsHardAsTheCardIsStrong) {
  const struct {
    const char* trick;
    Trump trump;
    Blow last;
  } cases[] = {
      {"K9", Trump::Pik, Blow::Lands},      {"KA", Trump::Pik, Blow::Hits},        {"PA", Trump::Pik, Blow::Shines},
      {"K9 K8", Trump::Pik, Blow::Lands},   {"K9 K10", Trump::Pik, Blow::Hits},    {"K9 DA", Trump::Pik, Blow::Lands},
      {"KA P2", Trump::Pik, Blow::Strikes}, {"KA P3 P2", Trump::Pik, Blow::Lands}, {"P9 P10", Trump::Pik, Blow::Hits},
      {"KA", Trump::Saras, Blow::Lands},    {"KK", Trump::Saras, Blow::Hits},      {"K2", Trump::Naras, Blow::Hits},
  };
  for (const auto& c : cases) {
    TrickTable table;
    table.trump = c.trump;
    table.trick = ReadTrick(c.trick, 0);
    EXPECT_EQ(table.LastBlow(), c.last) << c.trick << " with the trump " << ToString(c.trump);
  }
}

}  // namespace
}  // namespace veloria::rules
