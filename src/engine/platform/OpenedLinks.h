#pragma once

#include <functional>
#include <string>

namespace veloria {

// Passes links to the game while it runs. When a link is opened, the system starts the program again. That second
// program finds the data folder locked and leaves the link there. The link is empty if the player has simply started
// the game a second time.
class OpenedLinks {
 public:
  static void HandOver(const std::string& folder, const std::string& link);
  // Must be called from time to time by the running game. Passes on the links that were left since the last call. Tells
  // whether the program was started again.
  static bool Take(const std::string& folder);

  static inline std::function<void(const std::string& link)> hear;
};

}  // namespace veloria
