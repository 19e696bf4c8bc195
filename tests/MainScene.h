#pragma once

#include "engine/input/Input.h"
#include "engine/scene/SceneFiles.h"
#include "services/backend/VelorServices.h"
#include "tests/Device.h"
#include "ui/UIManager.h"

namespace veloria {

// Base class for tests in the game's main scene, as a new player sees it, but without a window.
class MainScene : public Device {
 protected:
  MainScene() {
    // Nobody answers here, even while a developer's own services run.
    VelorServices::Setting().onlineUrl = "http://127.0.0.1:1/api/";
    UseSceneFiles(world);
    world.LoadScene("Scenes/MainGame");
    Run(0.1);
  }

  static UIManager& Ui() { return *UIManager::instance; }

  Input input{world};
};

}  // namespace veloria
