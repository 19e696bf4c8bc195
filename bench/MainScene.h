#pragma once

#include <benchmark/benchmark.h>

#include <filesystem>

#include "base/Log.h"
#include "engine/World.h"
#include "engine/draw/Painter.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"

namespace veloria {

// The game's main scene for the benchmarks. It runs without a window, so they measure only what its frames cost the
// processor.
class MainScene {
 public:
  MainScene() {
    log::SetLevel(log::Level::Error);
    Application::Start({.dataFolder = std::filesystem::temp_directory_path() / "veloria-bench"});
    Preferences::DeleteAll();
    UseSceneFiles(world);
  }
  ~MainScene() {
    world.Quit();
    world.Close();
  }

  // Loads the main scene. Must be called before the first frame; another call starts the scene anew.
  void Load() {
    world.LoadScene("Scenes/MainGame");
    Frame();
    Frame();  // runs a second frame, since a loaded scene only starts one frame later
  }
  void Frame() {
    world.Step(1.0 / 60);
    order_.Collect(world);
    painters_[++frames % 2].Draw(order_, 1);
    rendered += textures.TakeUploads().size();
  }
  // Returns the list of everything that the last frame has drawn.
  const DrawList& Drawn() const { return painters_[frames % 2].List(); }

  World world;
  Textures textures;
  int frames = 0;
  std::size_t rendered = 0;  // how many pictures and letters all frames so far had to render anew for the graphics card
  Input& TheInput() { return input_; }

 private:
  Input input_{world};
  Painter painters_[2]{Painter(textures), Painter(textures)};
  DrawOrder order_;
};

}  // namespace veloria
