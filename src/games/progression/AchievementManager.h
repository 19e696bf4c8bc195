#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Event.h"

namespace veloria {

// An achievement of the player. The game counts something for it, such as won games. Whenever the count reaches a
// threshold, the achievement rises by a level.
struct Achievement {
  // What is counted for the achievement: a name such as "Purchase", or the id of a map for the games won there.
  std::string type;
  Picture sprite;
  std::vector<int> achievementCondition;
  int level = 0;  // the player's level in this achievement: how many of its thresholds they have reached
  Words description;

  // How far the player is on the way to the next level, counted from the last threshold. At the last level `needed` is
  // 0.
  struct Progress {
    int done = 0;
    int needed = 0;
  };
  Progress ProgressOf(int count) const;
};

// Calculates the levels of the player's achievements, and stores them so that others can see them.
class AchievementManager {
 public:
  // All achievements, from assets/achievements.json. Players' records refer to them by their places in this list.
  static std::vector<Achievement>& achievements();
  // Raised when the player has reached a new level of an achievement.
  static inline Event<const Achievement&> reached;

  // Calculates all levels again. With `checkNewAchievement` new levels are announced.
  static void Init(bool checkNewAchievement);
  // Counts something other than a won game for an achievement, for example a purchase ("Purchase") or a finished
  // challenge ("challenge").
  static void CheckAchievement(const std::string& achievement);
  // Counts a game that the player has won on this map. With `decreaseFromLoses` the game was already
  // counted as lost when it began, and this is taken back.
  enum class Mode { Offline, Online };
  static void CheckMapAchievement(const std::string& map, Mode mode, bool decreaseFromLoses);
  static int GetWinCount(const std::string& type);

 private:
  static void MigrateOldData();
  static void SaveAchievements();
};

}  // namespace veloria
