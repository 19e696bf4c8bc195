#pragma once

#include <string>

#include "engine/ui/Event.h"

namespace veloria {

// Counts what the player does, so that challenges can ask for it. Each deed has a name: "play_14" stands for playing an
// Ace, and the id of a table for winning there. The class that knows a game's rules reports each deed once, and others
// listen. When a table shows earlier moves again, these don't count.
class Deeds {
 public:
  static inline Event<const std::string&, int> counted;
  static void Count(const std::string& deed, int amount = 1) {
    if (amount != 0) counted.Invoke(deed, amount);
  }
};

}  // namespace veloria
