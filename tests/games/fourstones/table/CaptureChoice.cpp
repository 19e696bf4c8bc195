/*
 * Taps cards on the table one after another for a played card and compares what the choice then
 * holds as taken, in whatever order.
 */
#include "games/fourstones/table/CaptureChoice.h"

#include "games/fourstones/rules/Capture.h"
#include "tests/games/rules/Fixture.h"

namespace veloria {
namespace {

TEST(CaptureChoice, OneTapIsEnoughWhereOnlyOneCaptureHasTheCard) {
  const struct {
    const char *why, *played, *table, *taps, *taken;
  } cases[] = {
      {"the six alone", "D5", "D6 P3 K3", "D6", "D6"},
      {"a three brings the other", "D5", "D6 P3 K3", "P3", "P3 K3"},
      {"either two may follow", "D5", "D4 P4 D2 P2", "D4", "D4"},
      {"this one does", "D5", "D4 P4 D2 P2", "D4 P2", "D4 P2"},
      {"the other four instead", "D5", "D4 P4 D2 P2", "D4 P4", "P4"},
      {"put back", "D5", "D4 P4 D2 P2", "D4 D4", ""},
      {"no capture has it", "D5", "D6 P6 P9", "P9", ""},
  };
  for (const auto& c : cases) {
    CaptureChoice choice(rules::fourstones::GetChoices(rules::ReadCard(c.played), rules::ReadCards(c.table)));
    // Each tap builds on the ones before: with D5 played, D4 and P4 cannot go together, since 5 +
    // 4 + 4 is 13 and not 11, so P4 replaces D4.
    for (const rules::Card card : rules::ReadCards(c.taps)) choice.Tap(card);
    EXPECT_THAT(choice.Taken(), testing::UnorderedElementsAreArray(rules::ReadCards(c.taken))) << c.why;
  }
}

}  // namespace
}  // namespace veloria
