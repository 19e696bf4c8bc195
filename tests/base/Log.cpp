#include "base/Log.h"

#include <gmock/gmock.h>

namespace veloria::log {
namespace {

TEST(Log, TheTerminalHearsOfALastingFaultOnce) {
  int heard = 0;
  SetListener([&](Level, std::string_view) { ++heard; });
  testing::internal::CaptureStderr();
  for (int i = 0; i < 3; ++i) {
    Warning("The cellar is full");
    Info("One more jar");
  }
  const std::string terminal = testing::internal::GetCapturedStderr();
  SetListener({});
  EXPECT_EQ(heard, 6);
  EXPECT_THAT(terminal,
              testing::MatchesRegex(".* The cellar is full\n.* One more jar\n.* One more jar\n.* One more jar\n"));
}

}  // namespace
}  // namespace veloria::log
