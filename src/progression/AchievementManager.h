#pragma once

#include <string>

namespace veloria {

// Counts what achievements are given for.
class AchievementManager {
 public:
  // A game that was won, by the name of its map. It may have been counted as lost when it began, which is taken back.
  static void CheckMapAchievement(const std::string& map, bool decreaseFromLoses);
};

}  // namespace veloria
