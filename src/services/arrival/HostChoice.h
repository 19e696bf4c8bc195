#pragma once

#include <string>

namespace veloria {

// Whether the player plays at home or at a friend's services. The choice lasts until the player makes another one,
// because the script ./play starts the game again at the host of last time.
class HostChoice {
 public:
  // What the program returns when the player wants to go on at home. The script then starts it there.
  static constexpr int homeStatus = 3;

  // Keeps the address of the services that the player has named. This machine's own address stands for home.
  static void Keep(const std::string& address);
  // The host at whose services the player plays; empty at home.
  static std::string Name();
  // Forgets the host and ends the program.
  static void GoHome();
  static bool IsGoingHome() { return isGoingHome_; }

 private:
  static inline bool isGoingHome_ = false;
};

}  // namespace veloria
