#pragma once

#include <string>

#include "engine/ui/Event.h"

namespace veloria {

// What the player does, by the names that challenges ask for: "kot", "play_14", the id of a map that was won. Whoever
// knows the rules tells each deed once, and whoever counts listens. Moves that are only shown again are no deeds.
class Deeds {
 public:
  static inline Event<const std::string&, int> counted;
  static void Count(const std::string& deed, int amount = 1) {
    if (amount != 0) counted.Invoke(deed, amount);
  }
};

}  // namespace veloria
