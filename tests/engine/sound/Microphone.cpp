#include "engine/sound/Microphone.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>

namespace veloria {
namespace {

TEST(Microphone, FillsItsLengthAndStaysThere) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);  // hears silence
  Microphone microphone;
  const auto record = [&](float seconds) {
    ASSERT_TRUE(microphone.Start(seconds));
    const auto length = static_cast<std::size_t>(seconds * Microphone::rate);
    for (int i = 0; i < 500 && microphone.Position() < length; ++i) usleep(10'000);
    usleep(50'000);
    EXPECT_EQ(microphone.Position(), length);
  };
  record(0.1f);
  record(0.05f);
  microphone.Stop();
  EXPECT_EQ(microphone.Samples().size(), static_cast<std::size_t>(0.05f * Microphone::rate));
}

}  // namespace
}  // namespace veloria
