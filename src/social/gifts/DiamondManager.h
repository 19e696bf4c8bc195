#pragma once

#include <string>

namespace veloria {

// Adds diamonds to the player's account. Diamonds are kept in the player's account on the web site, not in the game,
// which only asks the server to add some. This waits until the player has registered a phone number.
class DiamondManager {
 public:
  static void AddDiamond(const std::string& resourceName, int value);
};

}  // namespace veloria
