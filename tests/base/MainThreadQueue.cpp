#include "base/MainThreadQueue.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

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

TEST(MainThreadQueue, SenderWaitsForItsWork) {
  MainThreadQueue queue;
  MainThreadQueue::Link link(queue);
  std::atomic<bool> sent = false;
  int value = 0;
  std::thread sender([&] {
    EXPECT_TRUE(link.Send([&] { value = 7; }));
    EXPECT_EQ(value, 7);
    sent = true;
  });
  while (!sent) queue.Drain();
  sender.join();
}

TEST(MainThreadQueue, ClosingReleasesABlockedSender) {
  MainThreadQueue queue;
  MainThreadQueue::Link link(queue);
  std::thread sender([&] { EXPECT_FALSE(link.Send([] { FAIL(); })); });
  std::this_thread::sleep_for(std::chrono::milliseconds(10));
  link.Close();
  sender.join();
  queue.Drain();
}

}  // namespace
}  // namespace veloria
