#pragma once

#include <string>
#include <vector>

#include "models/room/Players.h"

namespace veloria {

// The last results of the player, in one list and by game mode, as part of GameManager. They travel with the profile.
class LastGames {
 public:
  struct LastGame {
    std::string mode;
    std::string result;  // "w" or "l"
    std::string time;    // local
  };

  void SaveLastGame(const std::string& mode, const std::string& result);
  // The oldest first.
  std::vector<LastGame> Last_games() const;
  models::GameHistory GameHistory() const;

 private:
  void UpdateGameHistory(const std::string& mode, const std::string& result);
};

}  // namespace veloria
