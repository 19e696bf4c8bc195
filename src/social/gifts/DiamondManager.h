#pragma once

#include <string>

namespace veloria {

// Adds diamonds to the player's account. Diamonds lie in that account on the web site, not in the game, which only asks
// the back end to add some. They wait until the player has registered a phone number.
class DiamondManager {
 public:
  static void AddDiamond(const std::string& resourceName, int value);
};

}  // namespace veloria
