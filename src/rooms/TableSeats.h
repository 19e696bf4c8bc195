#pragma once

#include <string>

namespace veloria {

class BasePlayer;

// The people at the table that is open, whatever its game.
class TableSeats {
 public:
  // Null for who has no seat there.
  static BasePlayer* Find(const std::string& playerId);
  static std::string OwnId();
};

}  // namespace veloria
