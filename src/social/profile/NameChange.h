#pragma once

#include <functional>
#include <string>

namespace veloria {

// The player's new name, wherever they choose it.
struct NameChange {
  // Whether the player still has the name that the game has given them. Their first own one is free.
  static bool IsFirst();
  // Changes the name and takes the price at once, before the server has answered. If the server doesn't accept the
  // name, the player gets back the old one and the price. `take` is called with each name that the player has from then
  // on, and `onStored` when the server has stored the last one.
  static void Make(const std::string& wanted, std::function<void(const std::string& name)> take,
                   std::function<void()> onStored);
};

}  // namespace veloria
