// The program `scenes` checks and draws the files that describe the game's pages.
// scenes                      builds every scene and template of the game and its content packs, and tells all that
//                             is wrong in their files, and which texts have no Persian words yet
// scenes NAME OUT.png [en]    draws one scene as the game would open it.

#include <filesystem>
#include <iostream>

#include "base/Error.h"
#include "engine/World.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Language.h"

using namespace veloria;

namespace {

void ListUntranslated(const SceneFiles& files, const std::string& folder) {
  for (const std::string& text : files.Untranslated()) std::cout << folder << text << " has no Persian words yet\n";
}

int Check() {
  std::vector<std::string> errors = SceneFiles::Assets().CheckAll();
  for (std::string& error : errors) error = "assets/" + error;
  ListUntranslated(SceneFiles::Assets(), "assets/");
  const std::filesystem::path root = std::filesystem::path(Application::AssetsFolder()).parent_path();
  for (const auto& pack : std::filesystem::directory_iterator(root / "server/packs")) {
    SceneFiles files(pack.path());
    const std::vector<std::string> wrong = files.CheckAll();
    errors.insert(errors.end(), wrong.begin(), wrong.end());
    ListUntranslated(files, "");
  }
  for (const std::string& error : errors) std::cerr << error << '\n';
  return errors.empty() ? 0 : 1;
}

void Draw(World& world, const std::string& name, const std::string& path) {
  Window window(world, {.width = 720, .height = 1280, .isOffscreen = true});
  Input input(world);
  world.LoadScene(name);
  for (int i = 0; i < 30; ++i) world.Step(1.0 / 60);
  window.SaveScreenshot(path);
}

int Run(int count, char** arguments) {
  World world;
  UseSceneFiles(world);
  if (count == 2) throw Error("scenes checks all pages; scenes gallery OUT.png [en] draws a scene");
  if (count < 3) return Check();
  if (count > 3 && std::string(arguments[3]) == "en") SetLanguage(Language::English);
  Draw(world, arguments[1], arguments[2]);
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  // A folder for the game's data, made for this run alone.
  std::string data = std::filesystem::temp_directory_path() / "veloria-scenes-XXXXXX";
  int result = 1;
  try {
    if (!mkdtemp(data.data())) throw Error("no folder for the player's data");
    Application::Start({.dataFolder = data});
    result = Run(count, arguments);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
  }
  std::filesystem::remove_all(data);
  return result;
}
