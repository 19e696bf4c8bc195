#pragma once

#include <functional>

namespace veloria {

// The way to the window that asks players how they like the game, which may come after a game that they have won.
class RatingDoor {
 public:
  // The window that asks for a rating; null in a program without it.
  static inline RatingDoor* instance = nullptr;

  virtual bool IsDue() const { return false; }
  // Asks the player how they like the game, and calls `onAnswered` after the answer. False when it isn't the time to
  // ask.
  virtual bool Ask(std::function<void()> onAnswered) { return false; }

 protected:
  ~RatingDoor() = default;
};

}  // namespace veloria
