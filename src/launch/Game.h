#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/FolderLock.h"
#include "engine/World.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"

namespace veloria {

// The whole running game: the world with its window, sound, input and scenes. Both the program that people play and the
// driver that plays by script start it here.
class Game {
 public:
  struct Options {
    Application::Options application;
    Window::Options window;
    std::optional<std::uint64_t> seed;  // chance by the clock without one
    std::string scene = "PreStart";
  };

  // The preference that tells whoever starts the game once more at which services it is open.
  static constexpr const char* placeKey = "open_at_services";

  // Throws FolderTaken when another game plays with the same data.
  explicit Game(const Options& options);
  ~Game();

  World& GetWorld() { return world_; }
  Window& GetWindow() { return window_; }

  // Runs at the screen's pace until the player quits.
  void Run();

 private:
  // What no event tells: reminders that fall due, links that were opened, and memory that runs short.
  void AskTheMachine();

  std::unique_ptr<FolderLock> lock_;
  World world_;
  Window window_;
  Input input_;
  double memoryAskedAt_ = 0;
  bool isMemoryShort_ = false;
};

}  // namespace veloria
