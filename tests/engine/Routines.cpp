/*
 * Checks in which frame a routine goes on, and what ends it. Each routine writes notes that begin
 * with the current frame number, so an expected list states both the order and the frame of every
 * step. A routine runs at once up to its first wait when it is started, here in frame 0 unless a
 * test steps first, and afterwards goes on inside `Step`, at 0.1 s a frame.
 */
#include "Fixture.h"

namespace veloria {
namespace {

using testing::ElementsAre;

class Host : public Component {};

class RoutineTest : public WorldTest {
 public:
  // Takes the name by value, because the coroutine keeps its parameters across waits while a
  // reference could outlive its string. With `frames` = 2 it notes a0, a1 and, one frame later,
  // the end.
  Routine Count(std::string name, int frames) {
    for (int i = 0; i < frames; ++i) {
      Note(name + std::to_string(i));
      co_await NextFrame();
    }
    Note(name + " end");
  }
  void Note(std::string what) { notes.push_back(std::to_string(Time::Frame()) + " " + what); }

  Object& object = Object::Create("host");
  Host& host = object.Add<Host>();
  std::vector<std::string> notes;
};

TEST_F(RoutineTest, WaitsTakeTheirTime) {
  Step();
  bool isOpen = false;
  const auto started = [&](std::string name, auto wait) {
    // Hands over the lambda itself and not the routine it returns: a coroutine lambda reads its
    // captures from the lambda object, which must live as long as the routine.
    host.StartRoutine([this, name, wait]() -> Routine {
      co_await wait;
      Note(name);
    });
  };
  started("frame", NextFrame());
  started("zero", Seconds(0));
  started("time", Seconds(0.25f));
  started("condition", Until([&] { return isOpen; }));
  started("at most", SecondsOr(0.35f, [&] { return isOpen; }));
  started("end", EndOfFrame());
  Step(4);
  isOpen = true;
  Step();
  // All waits begin in frame 1. 0.25 s is passed after three frames of 0.1 s, in frame 4, and 0.35
  // s after four, in frame 5, before `isOpen` is set. The condition is seen in frame 6.
  EXPECT_THAT(notes, ElementsAre("2 frame", "2 zero", "2 end", "4 time", "5 at most", "6 condition"));
}

TEST_F(RoutineTest, AWaitBegunInAnUpdateLastsUntilTheNextFrame) {
  // The queue runs the function inside a frame, so this checks that the wait isn't already over
  // later in that same frame.
  world.queue.Post([&] { host.StartRoutine(Count("a", 2)); });
  Step(3);
  EXPECT_THAT(notes, ElementsAre("1 a0", "2 a1", "3 a end"));
}

TEST_F(RoutineTest, AParentGoesOnInTheFrameInWhichItsChildEnds) {
  host.StartRoutine([this]() -> Routine {
    co_await Count("child", 1);
    Note("parent");
  });
  Step();
  EXPECT_THAT(notes, ElementsAre("0 child0", "1 child end", "1 parent"));
}

TEST_F(RoutineTest, StoppingTakesTheAwaitedButNotTheStarted) {
  bool wasDone = false;
  RoutineHandle handle = host.StartRoutine(
      [this]() -> Routine {
        // Started on the host, this routine is independent of its starter. The one awaited below
        // belongs to it and stops with it.
        host.StartRoutine(Count("started", 1));
        co_await Count("awaited", 5);
      },
      [&] { wasDone = true; });
  handle.Stop();
  handle.Stop();
  Step(2);
  EXPECT_THAT(notes, ElementsAre("0 started0", "0 awaited0", "1 started end"));
  EXPECT_FALSE(wasDone);
}

TEST_F(RoutineTest, ARoutineThatStopsItselfRunsToItsNextWait) {
  const auto guard = std::make_shared<int>();
  host.StartRoutine([this, guard]() -> Routine {
    const std::string text(100, 'x');
    co_await [](RoutineTest* test, std::shared_ptr<int> kept) -> Routine {
      co_await NextFrame();
      // Stops the very routine that is running. Its frame must outlive this call, because the next
      // line still uses the parameter `test`.
      test->host.StopAllRoutines();
      test->Note("still here");
    }(this, guard);
    Note("never");
  });
  EXPECT_GT(guard.use_count(), 1);
  Step(3);
  EXPECT_THAT(notes, ElementsAre("1 still here"));
  // The routines held copies of `guard`; a count of 1 shows that their frames were destroyed.
  EXPECT_EQ(guard.use_count(), 1);
}

TEST_F(RoutineTest, EndsWithItsObjectHiddenNotWithItsComponentDisabled) {
  host.StartRoutine(Count("a", 9));
  host.SetEnabled(false);
  Step();
  object.SetActive(false);
  Step();
  // Starting on a hidden object gives a handle that isn't running and one complaint. Showing the
  // object later revives neither routine.
  EXPECT_FALSE(host.StartRoutine(Count("b", 1)).IsRunning());
  EXPECT_EQ(complaints.size(), 1u);
  object.SetActive(true);
  Step();
  EXPECT_THAT(notes, ElementsAre("0 a0", "1 a1"));
}

TEST_F(RoutineTest, AnErrorEndsOneRoutineAndItsParentSeesIt) {
  host.StartRoutine([this]() -> Routine {
    // Awaiting a routine gives false if it ended with an error. The error is logged once and
    // doesn't reach the parent as an exception.
    const bool isWell = co_await []() -> Routine {
      co_await NextFrame();
      throw Error("expected");
    }();
    Note(isWell ? "well" : "failed");
  });
  Step();
  EXPECT_THAT(notes, ElementsAre("1 failed"));
  EXPECT_EQ(complaints.size(), 1u);
}

TEST_F(RoutineTest, OnlyAGoodEndIsTold) {
  int ends = 0;
  for (const bool fails : {false, true}) {
    host.StartRoutine(
        [fails]() -> Routine {
          co_await NextFrame();
          if (fails) throw Error("expected");
        },
        [&] { ++ends; });
  }
  Step();
  EXPECT_EQ(ends, 1);
}

TEST_F(RoutineTest, TheTimeScaleShortensWaits) {
  Time::SetScale(3);
  host.StartRoutine([this]() -> Routine {
    co_await Seconds(0.9f);
    Note("done");
  });
  Step(4);
  // Each frame counts as 0.1 * 3 = 0.3 s, so 0.9 s take three frames.
  EXPECT_THAT(notes, ElementsAre("3 done"));
}

}  // namespace
}  // namespace veloria
