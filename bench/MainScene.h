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

// The main scene of a new player, with everything that a frame costs except for the graphics card's part.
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

  // Loads the scene. Must be called first, and again for a scene that is as new as at the start.
  void Load() {
    world.LoadScene("Scenes/MainGame");
    Frame();
    Frame();  // the scene, which was loaded in the last frame, starts in this one
  }
  void Frame() {
    world.Step(1.0 / 60);
    order_.Collect(world);
    painters_[++frames % 2].Draw(order_, 1);
    rendered += textures.TakeUploads().size();
  }
  // What the last frame has drawn.
  const DrawList& Drawn() const { return painters_[frames % 2].List(); }

  World world;
  Textures textures;
  int frames = 0;
  std::size_t rendered = 0;  // how many drawings and letters were turned into pixels
  Input& TheInput() { return input_; }

 private:
  Input input_{world};
  Painter painters_[2]{Painter(textures), Painter(textures)};
  DrawOrder order_;
};

}  // namespace veloria
