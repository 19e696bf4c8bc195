#pragma once

#include <string>
#include <vector>

#include "models/room/Players.h"

namespace veloria {

// The last results of the player, in one list and by game mode. They travel with the profile.
class LastGames {
 public:
  struct LastGame {
    std::string mode;
    std::string result;  // "w" or "l"
    std::string time;    // local
  };

  static void SaveLastGame(const std::string& mode, const std::string& result);
  // The oldest first.
  static std::vector<LastGame> Last_games();
  static models::GameHistory GameHistory();

 private:
  static void UpdateGameHistory(const std::string& mode, const std::string& result);
};

}  // namespace veloria
