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

// The whole running game: the world with its window, sound, input and scenes. The program that people play and the
// driver that plays by script both start the game through this class.
class Game {
 public:
  struct Options {
    Application::Options application;
    Window::Options window;
    std::optional<std::uint64_t> seed;  // the start of the game's random numbers; without it the clock decides
    std::string scene = "PreStart";
  };

  // The preference that holds the address of the services to which the running game is connected. A second start of the
  // game reads it.
  static constexpr const char* placeKey = "open_at_services";

  // Throws FolderTaken if another game uses the same data folder.
  explicit Game(const Options& options);
  ~Game();

  World& GetWorld() { return world_; }
  Window& GetWindow() { return window_; }

  // Runs at the screen's pace until the player quits.
  void Run();

 private:
  // Checks for things of which no event tells: reminders that are due, links that were opened, and memory that runs
  // short.
  void AskTheMachine();

  std::unique_ptr<FolderLock> lock_;
  World world_;
  Window window_;
  Input input_;
  double memoryAskedAt_ = 0;
  bool isMemoryShort_ = false;
};

}  // namespace veloria
