#pragma once

#include <string>
#include <vector>

#include "models/room/Players.h"

namespace veloria {

// The results of the player's last games, in one list and by map. They are sent with the profile.
class LastGames {
 public:
  struct LastGame {
    std::string mode;
    std::string result;  // "w" for a win, or "l" for a loss
    std::string time;    // when the game ended, in local time
  };

  static void SaveLastGame(const std::string& mode, const std::string& result);
  // The player's last games, beginning with the oldest one.
  static std::vector<LastGame> Last_games();
  static models::GameHistory GameHistory();

 private:
  static void UpdateGameHistory(const std::string& mode, const std::string& result);
};

}  // namespace veloria
