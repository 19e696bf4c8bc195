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

// The main scene of a new player, with all that a frame costs but the graphics card's part.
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

  // To be called first, and again for a scene as new as at the start.
  void Load() {
    world.LoadScene("Scenes/MainGame");
    Frame();
    Frame();  // it is loaded in one and starts in the next
  }
  void Frame() {
    world.Step(1.0 / 60);
    order_.Collect(world);
    painters_[++frames % 2].Draw(order_, 1);
    rendered += textures.TakeUploads().size();
  }
  // What the last frame drew.
  const DrawList& Drawn() const { return painters_[frames % 2].List(); }

  World world;
  Textures textures;
  int frames = 0;
  std::size_t rendered = 0;  // so many drawings and letters were made into pixels
  Input& TheInput() { return input_; }

 private:
  Input input_{world};
  Painter painters_[2]{Painter(textures), Painter(textures)};
  DrawOrder order_;
};

}  // namespace veloria
