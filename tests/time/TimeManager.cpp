/*
 * Checks timers through a pause, an error and a removal, and then the text of a countdown, all in
 * simulated steps.
 */
#include "time/TimeManager.h"

#include "engine/platform/Preferences.h"
#include "tests/engine/Fixture.h"
#include "text/TimeText.h"

namespace veloria {
namespace {

class TimeManagerTest : public WorldTest {
 protected:
  TimeManager& manager = Object::Create("time").Add<TimeManager>();
  int ends = 0;
};

TEST_F(TimeManagerTest, APauseCountsOnceAndOneErrorStopsNothing) {
  manager.AddTimer({"broken", 1, {}, [] { throw Error("expected"); }});
  // The 100 seconds of the pause exceed this timer's 60, and it must still end just once. The
  // error of the timer before it must not stop it.
  manager.AddTimer({"minute", 60, {}, [&] { ++ends; }});
  Step(15);
  manager.OnPause(true);
  world.Step(100);  // the frame after the pause is as long as it
  manager.OnPause(false);
  Step(15);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(manager.HasTimer("minute"));
  EXPECT_FALSE(manager.HasTimer("broken"));
  EXPECT_LT(TimeManager::GetPassedTime(TimeManager::LastGameTime()), 5);
}

TEST_F(TimeManagerTest, WhatIsRemovedInItsLastSecondDoesNotEnd) {
  // Both timers are due after one second. The first removes the second before its end is called.
  manager.AddTimer({"first", 1, {}, [&] { manager.RemoveTimer("second"); }});
  manager.AddTimer({"second", 1, {}, [&] { ++ends; }});
  Step(15);
  EXPECT_FALSE(manager.HasTimer("first"));
  EXPECT_EQ(ends, 0);
}

TEST(CountdownText, ChangesItsFormWithTheLength) {
  // Hours appear from 3600 seconds and days from 86400. Leading hours and days aren't padded: 3725
  // seconds give 1h:02m:05.
  for (const auto& [seconds, text] : {std::pair{59, "00m:59"},
                                      {3599, "59m:59"},
                                      {3725, "1h:02m:05"},
                                      {36000, "10h:00m:00"},
                                      {90061, "1d:01h:01m:01"},
                                      {864000, "10d:00h:00m:00"}}) {
    EXPECT_EQ(CountdownText(seconds), text);
  }
}

}  // namespace
}  // namespace veloria
