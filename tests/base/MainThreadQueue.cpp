/*
 * Work is posted to a queue from a task, from another thread and through links, and runs when the
 * queue is drained.
 */
#include "base/MainThreadQueue.h"

#include <gtest/gtest.h>

#include <thread>

namespace veloria {
namespace {

TEST(MainThreadQueue, RunsAlsoWhatArrivesMeanwhileAndSurvivesErrors) {
  MainThreadQueue queue;
  int runs = 0;
  queue.Post([&] {
    queue.Post([&] { ++runs; });
    // The inner task is posted before the error, so Drain must catch the error and still go on to
    // run it.
    throw std::runtime_error("expected");
  });
  queue.Drain();
  EXPECT_EQ(runs, 1);
}

TEST(MainThreadQueue, WorkRunsAsSoonAsItArrivesWhileTheMainThreadWaits) {
  using Clock = std::chrono::steady_clock;
  MainThreadQueue queue;
  Clock::time_point ranAt;
  const Clock::time_point end = Clock::now() + std::chrono::milliseconds(300);
  std::thread server([&] { queue.Post([&] { ranAt = Clock::now(); }); });
  queue.DrainUntil(end);
  // A thread that is still joinable would end the program when it is destroyed.
  server.join();
  EXPECT_GE(Clock::now(), end);
  EXPECT_NE(ranAt, Clock::time_point());
  EXPECT_LT(ranAt, end);
}

TEST(MainThreadQueue, AClosedLinkDropsWhatWaits) {
  MainThreadQueue queue;
  int runs = 0;
  MainThreadQueue::Link open(queue);
  {
    MainThreadQueue::Link closed(queue);
    closed.Post([&] { runs += 10; });
    open.Post([&] { ++runs; });
  }
  // The closed link ended with its block, so its 10 are dropped and only the open link's 1 counts.
  queue.Drain();
  EXPECT_EQ(runs, 1);
}

}  // namespace
}  // namespace veloria
