/*
 * Feeds one list of events to CountFourStones and gathers the names of the deeds it reports;
 * events of seats 0 and 2 count, those of seat 1 don't.
 */
#include "games/fourstones/table/FourStonesDeeds.h"

#include <gmock/gmock.h>

#include "games/progression/Deeds.h"
#include "tests/games/rules/Fixture.h"

namespace veloria {
namespace {

using namespace rules::fourstones;

TEST(FourStonesDeeds, CountWhatTheOwnSideWins) {
  std::vector<std::string> deeds;
  const int listener = Deeds::counted.Add([&](const std::string& deed, int) { deeds.push_back(deed); });
  CountFourStones({CardsTaken{0, rules::ReadCards("DA G10")}, CardsTaken{1, rules::ReadCards("KJ KA")}, Soor{1},
                   CardsTaken{2, rules::ReadCards("P2 K9")}, Soor{2}});
  // The listener writes to the local deeds, so it must be removed before the test returns.
  Deeds::counted.Remove(listener);
  EXPECT_THAT(deeds, testing::ElementsAre("a_stone", "collect_ten_stone", "collect_two_stone", "soor"));
}

}  // namespace
}  // namespace veloria
