#pragma once

#include <optional>
#include <string>

namespace veloria {

// The friends who have called the player to a table while they were playing. The player reads so in the menu, also if
// the game was closed meanwhile.
class MissedCalls {
 public:
  // Notes a friend's invitation by its title, which names the friend.
  static void Note(const std::string& title);
  // Returns the title of the oldest call of which the player hasn't read yet, and forgets it.
  static std::optional<std::string> Take();
};

}  // namespace veloria
