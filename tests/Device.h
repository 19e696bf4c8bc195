#pragma once

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"

namespace veloria {

// Base class for tests that need the game's data folder: a device on which the game was never started before, with an
// empty world.
class Device : public testing::Test {
 protected:
  Device() {
    setenv("SDL_AUDIODRIVER", "dummy", 0);  // so that no test plays aloud, or records what is said in the room
    Application::Start({.dataFolder = folder});
  }

  ~Device() override {
    world.Close();
    Preferences::Save();  // saves the settings now, so that they aren't written after their folder was removed
    std::filesystem::remove_all(folder);
  }

  void Run(double seconds) {
    for (double now = 0; now < seconds - 0.001; now += 0.05) world.Step(0.05);
  }
  // Waits for something that happens outside the main thread, such as the answer to a request. Gives false if it hasn't
  // happened after ten seconds.
  template <typename Condition>
  bool StepUntil(Condition isDone, double frame = 0.001) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!isDone() && std::chrono::steady_clock::now() < end) {
      world.Step(frame);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return isDone();
  }

  // The game's data folder for this test. Its name contains the number of the process, because several test programs
  // run at once.
  const std::string folder = std::filesystem::temp_directory_path() / ("veloria-test-" + std::to_string(getpid()));
  World world;
};

}  // namespace veloria
