// scenes                      builds every scene and template of the game and tells all that is wrong in their files

#include <iostream>

#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"

using namespace veloria;

namespace {

int Check() {
  const std::vector<std::string> errors = SceneFiles::Assets().CheckAll();
  for (const std::string& error : errors) std::cerr << "assets/" << error << '\n';
  return errors.empty() ? 0 : 1;
}

}  // namespace

int main() {
  try {
    Application::Start({.dataFolder = "build/scenes-data"});
    World world;
    UseSceneFiles(world);
    return Check();
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
