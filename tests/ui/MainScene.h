#pragma once

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>

#include "app/GameManager.h"
#include "engine/World.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"
#include "ui/UIManager.h"

namespace veloria {

// The main scene of a new player, without a window.
class MainScene : public testing::Test {
 protected:
  MainScene() {
    Application::Start({.dataFolder = folder});
    UseSceneFiles(world);
    world.LoadScene("Scenes/MainGame");
    Run(0.1);
  }

  ~MainScene() override {
    world.Close();
    Preferences::Save();  // nothing is left to be written into the removed folder
    std::filesystem::remove_all(folder);
  }

  void Run(double seconds) {
    for (double now = 0; now < seconds - 0.001; now += 0.05) world.Step(0.05);
  }
  static UIManager& Ui() { return *UIManager::instance; }

  // Several test programs run at once.
  const std::string folder = std::filesystem::temp_directory_path() / ("veloria-test-" + std::to_string(getpid()));
  World world;
  Input input{world};
};

}  // namespace veloria
