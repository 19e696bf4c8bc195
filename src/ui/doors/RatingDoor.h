#pragma once

namespace veloria {

// The interface through which other parts of the game ask the player for a rating of the game, for example after a
// victory.
class RatingDoor {
 public:
  // The window that asks for a rating; null in a program without it.
  static inline RatingDoor* instance = nullptr;

  // Asks the player how they like the game. Gives false if the player shouldn't be asked now.
  virtual bool Ask() { return false; }

 protected:
  ~RatingDoor() = default;
};

}  // namespace veloria
