/*
 * Feeds lists of game events to CountShelem and compares the deeds that it reports through
 * Deeds::counted, in their order.
 */
#include "games/shelem/table/ShelemDeeds.h"

#include <gmock/gmock.h>

#include "games/progression/Deeds.h"
#include "tests/games/rules/Fixture.h"

namespace veloria {
namespace {

using namespace rules::shelem;

TEST(ShelemDeeds, CountWhatTheOwnSideTakes) {
  // A card from the other side, which by itself adds no deed to the lists below.
  const rules::CardPlayed theirs{.seat = 1, .card = rules::ReadCard("D2")};
  // The points of a trick include 5 for the trick itself: a 10 alone makes 15 and counts, while a
  // 5 alone makes 10 and doesn't.
  const struct {
    const char* why;
    Events events;
    std::vector<std::string> deeds;
  } cases[] = {
      {"an Ace, a 10 and a 5", {theirs, rules::TrickTaken{2}, PointsTaken{0, 30}}, {"shelem_more_set_score_20"}},
      {"a 10 alone", {theirs, rules::TrickTaken{0}, PointsTaken{0, 15}}, {"shelem_more_set_score_15"}},
      {"a 5 alone", {theirs, rules::TrickTaken{0}, PointsTaken{0, 10}}, {}},
      {"their trick", {theirs, rules::TrickTaken{3}, PointsTaken{1, 30}}, {}},
      {"cards put away are no trick",
       {rules::CardRemoved{0, rules::ReadCard("D10")}, rules::TrickTaken{0}, PointsTaken{0, 30}},
       {"play_10"}},
      {"all points for a lower bid",
       {HandEnded{0, 120, ScoreType::Positive, {165, 0}, {165, 0}}},
       {"Shelem", "shelem_more_obligate_score"}},
      {"just the bid", {HandEnded{0, 120, ScoreType::Positive, {120, 45}, {120, 45}}}, {}},
  };
  for (const auto& c : cases) {
    std::vector<std::string> deeds;
    const int listener = Deeds::counted.Add([&](const std::string& deed, int) { deeds.push_back(deed); });
    CountShelem({}, c.events);
    // The listener holds a reference to deeds, so it must go before deeds does.
    Deeds::counted.Remove(listener);
    EXPECT_EQ(deeds, c.deeds) << c.why;
  }
}

}  // namespace
}  // namespace veloria
