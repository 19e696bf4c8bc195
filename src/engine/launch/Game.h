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
    // The seed for the game's random numbers; if it is missing, the clock provides one.
    std::optional<std::uint64_t> seed;
    std::string scene = "PreStart";
  };

  // The name of a preference with the address of the game services that the running game uses. If the player starts the
  // program a second time, the second one reads it.
  static constexpr const char* placeKey = "open_at_services";

  // Throws FolderTaken if another game uses the same data folder.
  explicit Game(const Options& options);
  ~Game();

  World& GetWorld() { return world_; }
  Window& GetWindow() { return window_; }

  // Runs the game, frame by frame, until the player quits.
  void Run();

 private:
  // Checks regularly for things that the system doesn't report by itself: reminders that are due, links that the player
  // has opened, and a lack of memory.
  void AskTheMachine();

  std::unique_ptr<FolderLock> lock_;
  World world_;
  Window window_;
  Input input_;
  double askedAt_ = 0;
  int timesAsked_ = 0;
  bool isMemoryShort_ = false;
};

}  // namespace veloria
