#pragma once

#include "base/Json.h"

namespace veloria::matches {

// The interface of a game that is played in a room of the match server. The room passes messages to the game and asks
// it about late players.
class MatchGame {
 public:
  virtual ~MatchGame() = default;

  // Called when the player on this seat has sent a message of the game, such as a move. If the player isn't allowed to
  // send it, the message has no effect.
  virtual void OnMessage(const std::string& key, const Json& value, int seat) = 0;
  // Called once a frame. Sends the messages for which this client is responsible now, such as a deal or a computer
  // player's move.
  virtual void Step(float seconds) = 0;
  // Whether the player must now be warned that they will be removed from the game if they are late once more. Returns
  // true only once.
  virtual bool TakeWarning() = 0;
  // Whether the player has kept the others waiting too often and has to leave the game.
  virtual bool HasToGo() const = 0;
  // Whether the player whose turn it is has used up their time, so that the others may vote to remove them.
  virtual bool IsLate() const = 0;
  // Whether any player or team has points yet.
  virtual bool HasScore() const = 0;
};

}  // namespace veloria::matches
