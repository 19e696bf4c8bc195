#include "base/MainThreadQueue.h"

#include <gtest/gtest.h>

namespace veloria {
namespace {

TEST(MainThreadQueue, RunsAlsoWhatArrivesMeanwhileAndSurvivesErrors) {
  MainThreadQueue queue;
  int runs = 0;
  queue.Post([&] {
    queue.Post([&] { ++runs; });
    throw std::runtime_error("expected");
  });
  queue.Drain();
  EXPECT_EQ(runs, 1);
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
  queue.Drain();
  EXPECT_EQ(runs, 1);
}

}  // namespace
}  // namespace veloria
