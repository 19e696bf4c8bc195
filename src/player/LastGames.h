#pragma once

#include <string>
#include <vector>

#include "models/room/Players.h"

namespace veloria {

// Stores whether the player has won or lost their last games: in one list of all games, and in one list for each map.
// Both are sent with the player's profile.
class LastGames {
 public:
  struct LastGame {
    std::string mode;
    std::string result;  // how the player's game has ended: "w" for a win, or "l" for a loss
    std::string time;    // when the player's game ended, in local time
  };

  static void SaveLastGame(const std::string& mode, const std::string& result);
  // The player's last games, beginning with the oldest one.
  static std::vector<LastGame> Last_games();
  static models::GameHistory GameHistory();

 private:
  static void UpdateGameHistory(const std::string& mode, const std::string& result);
};

}  // namespace veloria
