#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "base/Log.h"
#include "engine/World.h"

namespace veloria {

// Base class for tests of the engine. They run without a window, and each frame lasts 0.1 s.
class WorldTest : public testing::Test {
 protected:
  void SetUp() override {
    log::SetListener([this](log::Level level, std::string_view line) {
      if (level >= log::Level::Warning) complaints.emplace_back(line);
    });
  }
  void TearDown() override { log::SetListener({}); }
  void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) world.Step(0.1);
  }

  std::vector<std::string> complaints;
  World world;
};

}  // namespace veloria
