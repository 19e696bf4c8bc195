#pragma once

#include "base/Json.h"

namespace veloria::matches {

// What a room of the match server tells its game, and asks it.
class MatchGame {
 public:
  virtual ~MatchGame() = default;

  // The player on this seat of the room has said something. What they may not say changes nothing.
  virtual void Hear(const std::string& key, const Json& value, int seat) = 0;
  // Called once a frame: says what this client has to say now.
  virtual void Speak(float seconds) = 0;
  // Whether the player has to go after one more late turn; told once.
  virtual bool TakeWarning() = 0;
  // Whether the player has let the others wait too often, and has to go.
  virtual bool HasToGo() const = 0;
  // Whether the player has been on turn for longer than the others wait.
  virtual bool IsLate() const = 0;
  // Whether anybody has won something yet.
  virtual bool HasScore() const = 0;
};

}  // namespace veloria::matches
