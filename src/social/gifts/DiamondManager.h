#pragma once

#include <string>

namespace veloria {

// Gives the player diamonds. They can't be used in the game, but on its web site, so the game only asks the server to
// add them to the player's account. The server does so once the player has registered a phone number.
class DiamondManager {
 public:
  static void AddDiamond(const std::string& resourceName, int value);
};

}  // namespace veloria
