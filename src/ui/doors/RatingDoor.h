#pragma once

#include <functional>

namespace veloria {

// What a won game asks of the question how the player likes the game.
class RatingDoor {
 public:
  // Null in a program without this question.
  static inline RatingDoor* instance = nullptr;

  virtual bool IsDue() const { return false; }
  // Asks the player, and goes on after the answer. False when it isn't the time for it.
  virtual bool Ask(std::function<void()> onAnswered) { return false; }

 protected:
  ~RatingDoor() = default;
};

}  // namespace veloria
