/*
 * Checks countdown timers by adding them to a fresh manager, stepping the world past their length,
 * and then looking at which end callbacks ran and which timers are still there.
 */
#include "player/countdowns/TimeManager.h"

#include "engine/platform/Preferences.h"
#include "tests/engine/Fixture.h"

namespace veloria {
namespace {

class TimeManagerTest : public WorldTest {
 protected:
  TimeManager& manager = Object::Create("time").Add<TimeManager>();
  int ends = 0;
};

TEST_F(TimeManagerTest, APauseCountsOnceAndOneErrorStopsNothing) {
  manager.AddTimer({"broken", 1, {}, [] { throw Error("expected"); }});
  manager.AddTimer({"minute", 60, {}, [&] { ++ends; }});
  Step(15);
  manager.OnPause(true);
  world.Step(100);  // after a pause of the game, its first frame counts the whole pause of 100 seconds
  manager.OnPause(false);
  Step(15);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(manager.HasTimer("minute"));
  EXPECT_FALSE(manager.HasTimer("broken"));
  EXPECT_LT(TimeManager::GetPassedTime(TimeManager::LastGameTime()), 5);
}

TEST_F(TimeManagerTest, WhatIsRemovedInItsLastSecondDoesNotEnd) {
  // Both timers last equally long, and the end of the first removes the second. The second must
  // then not end, although its own time is up too.
  manager.AddTimer({"first", 1, {}, [&] { manager.RemoveTimer("second"); }});
  manager.AddTimer({"second", 1, {}, [&] { ++ends; }});
  Step(15);
  EXPECT_FALSE(manager.HasTimer("first"));
  EXPECT_EQ(ends, 0);
}

}  // namespace
}  // namespace veloria
