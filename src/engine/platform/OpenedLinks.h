#pragma once

#include <functional>
#include <string>

namespace veloria {

// Links that were opened while the game runs. The system starts the program anew for each; that one finds the data
// folder taken, and leaves its link there; an empty one when the player has just started the game once more.
class OpenedLinks {
 public:
  static void HandOver(const std::string& folder, const std::string& link);
  // Called now and then by the running game: tells of what was left since. Whether the program was started again.
  static bool Take(const std::string& folder);

  static inline std::function<void(const std::string& link)> hear;
};

}  // namespace veloria
