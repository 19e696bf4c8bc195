/*
 * Checks that, of the cards in a list of events, only those played by seat 0 count as deeds,
 * including a seven that answered another.
 */
#include "games/shedding/table/SheddingDeeds.h"

#include <gmock/gmock.h>

#include "games/sevendevils/rules/Game.h"
#include "tests/games/rules/Fixture.h"

namespace veloria {
namespace {

using namespace rules::sevendevils;

TEST(SheddingDeeds, CountTheAnswersThatTheTableGivesForThePlayer) {
  std::vector<std::string> deeds;
  const int listener = Deeds::counted.Add([&](const std::string& deed, int) { deeds.push_back(deed); });
  const auto card = [](const char* name) { return rules::ReadCards(name).front(); };
  CountShedding(Events{CardPlayed{3, card("D7")}, CardPlayed{0, card("G7")}, CardPlayed{1, card("K7")}});
  CountShedding(Events{FirstCardLaid{card("P9")}, CardPlayed{0, card("P4")}});
  // The listener refers to the local `deeds`, so it must be gone before the test ends.
  Deeds::counted.Remove(listener);
  EXPECT_THAT(deeds, testing::ElementsAre("play_7", "play_4"));
}

}  // namespace
}  // namespace veloria
