/*
 * Records from the silent microphone of SDL's dummy driver, first into a buffer of fixed length
 * and then as a stream of blocks. Both tests poll for up to five seconds, since sound arrives in
 * real time.
 */
#include "engine/sound/Microphone.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>

namespace veloria {
namespace {

TEST(Microphone, FillsItsLengthAndStaysThere) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);  // a sound driver for tests, whose microphone records silence
  Microphone microphone;
  const auto record = [&](float seconds) {
    ASSERT_TRUE(microphone.Start(seconds));
    const auto length = static_cast<std::size_t>(seconds * Microphone::rate);
    for (int i = 0; i < 500 && microphone.Position() < length; ++i) usleep(10'000);
    // Waits beyond the end, so that a position that ran past the length would show.
    usleep(50'000);
    EXPECT_EQ(microphone.Position(), length);
  };
  record(0.1f);
  record(0.05f);
  microphone.Stop();
  EXPECT_EQ(microphone.Samples().size(), static_cast<std::size_t>(0.05f * Microphone::rate));
}

TEST(Microphone, HandsOnWhatItHearsUntilItIsClosed) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Microphone::SimulateBeeps(0.03f);
  std::atomic<int> blocks = 0, loud = 0;
  Microphone microphone;
  ASSERT_TRUE(microphone.Listen([&](std::span<const float> block) {
    EXPECT_EQ(block.size(), Microphone::blockSize);
    ++blocks;
    if (std::ranges::max(block) > 0) ++loud;
  }));
  for (int i = 0; i < 500 && blocks < 10; ++i) usleep(10'000);
  microphone.Stop();
  EXPECT_EQ(loud, 3);
  // Stop has returned by now, so a block that arrives during the next 50 ms would raise the count.
  const int heard = blocks;
  usleep(50'000);
  EXPECT_EQ(blocks, heard);
}

}  // namespace
}  // namespace veloria
