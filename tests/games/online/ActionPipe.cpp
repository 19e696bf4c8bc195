/*
 * Checks when the pipe runs its steps: at most one for each RunNext, and none while an earlier
 * step still holds its Turn. A step ends when its Turn is destroyed, be it as the step returns,
 * through an exception, or later by whoever has kept it.
 */
#include "games/online/core/ActionPipe.h"

#include <gmock/gmock.h>

#include "base/Error.h"

namespace veloria {
namespace {

using testing::ElementsAre;

TEST(ActionPipe, OneStepAFrameAndNoneBeforeTheLastHasEnded) {
  ActionPipe pipe("test");
  std::vector<std::string> ran;
  ActionPipe::Turn held;
  pipe.Add("at once", [&](ActionPipe::Turn) { ran.push_back("at once"); });
  pipe.Add("throws", [&](ActionPipe::Turn) {
    ran.push_back("throws");
    throw Error("broken");
  });
  pipe.Add("long", [&](ActionPipe::Turn turn) {
    ran.push_back("long");
    held = std::move(turn);
  });
  pipe.Add("last", [&](ActionPipe::Turn) { ran.push_back("last"); });
  pipe.RunNext();
  EXPECT_THAT(ran, ElementsAre("at once"));
  // The last of these three calls runs nothing, because "long" has kept its turn in held.
  pipe.RunNext();
  pipe.RunNext();
  pipe.RunNext();
  EXPECT_THAT(ran, ElementsAre("at once", "throws", "long"));
  held.reset();
  pipe.RunNext();
  EXPECT_THAT(ran, ElementsAre("at once", "throws", "long", "last"));
}

TEST(ActionPipe, ClearedItWaitsForNothingAndAnOldTurnChangesNothing) {
  ActionPipe pipe("test");
  ActionPipe::Turn old, present;
  pipe.Add("old", [&](ActionPipe::Turn turn) { old = std::move(turn); });
  pipe.RunNext();
  pipe.Add("dropped", [](ActionPipe::Turn) { FAIL(); });
  pipe.Clear();
  pipe.Add("present", [&](ActionPipe::Turn turn) { present = std::move(turn); });
  pipe.RunNext();
  // This turn is from before Clear, so its end mustn't free the pipe, which now waits for present.
  old.reset();
  EXPECT_TRUE(pipe.IsBusy());
}

}  // namespace
}  // namespace veloria
