#pragma once

#include <string>

namespace veloria {

// Diamonds lie in the player's account on the web site, not in the game, which only asks the back end to add some. They
// wait until he has registered a phone number.
class DiamondManager {
 public:
  static void AddDiamond(const std::string& resourceName, int value);
};

}  // namespace veloria
