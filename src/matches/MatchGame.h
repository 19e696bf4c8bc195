#pragma once

#include "base/Json.h"

namespace veloria::matches {

// What a room of the match server tells its game, and asks of it.
class MatchGame {
 public:
  virtual ~MatchGame() = default;

  // Somebody has said this, from his seat of the room. What he may not say changes nothing.
  virtual void Hear(const std::string& key, const Json& value, int seat) = 0;
  // Once a frame: says what this client has to say now.
  virtual void Speak(float seconds) = 0;
  // Whether one more late turn, and he has to go; told once.
  virtual bool TakeWarning() = 0;
  // The player lets others wait too often.
  virtual bool HasToGo() const = 0;
  // He has been on turn for longer than all others would wait.
  virtual bool IsLate() const = 0;
  // Somebody has won something.
  virtual bool HasScore() const = 0;
};

}  // namespace veloria::matches
