#pragma once

#include "base/Json.h"

namespace veloria::matches {

// A game as a room of the match server sees it: the functions that the room calls.
class MatchGame {
 public:
  virtual ~MatchGame() = default;

  // Called when the player on this seat has sent a message of the game, such as a move. A message that they aren't
  // allowed to send changes nothing.
  virtual void Hear(const std::string& key, const Json& value, int seat) = 0;
  // Called once a frame: sends what this client has to tell the others now, such as a deal or a computer player's move.
  virtual void Speak(float seconds) = 0;
  // Whether the player has to be warned that one more late turn will put them out of the game; true only once.
  virtual bool TakeWarning() = 0;
  // Whether the player has kept the others waiting too often and has to leave the game.
  virtual bool HasToGo() const = 0;
  // Whether the player has been on turn for longer than the others have to wait.
  virtual bool IsLate() const = 0;
  // Whether any player or team has points yet.
  virtual bool HasScore() const = 0;
};

}  // namespace veloria::matches
