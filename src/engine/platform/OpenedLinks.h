#pragma once

#include <functional>
#include <string>

namespace veloria {

// Passes links to the game while it runs. When a link is opened, the system starts the program again. That second
// program finds the data folder locked and writes the link into a file there. The link is empty if the player has
// simply started the game a second time.
class OpenedLinks {
 public:
  static void HandOver(const std::string& folder, const std::string& link);
  // Must be called from time to time by the running game. Passes on the links that were opened since the last call. The
  // result tells whether the program was started again.
  static bool Take(const std::string& folder);

  static inline std::function<void(const std::string& link)> hear;
};

}  // namespace veloria
