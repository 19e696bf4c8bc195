#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Event.h"

namespace veloria {

// Something that is counted, with a level for each of its thresholds.
struct Achievement {
  std::string type;  // the id of a map, or what else is counted
  Picture sprite;
  std::vector<int> achievementCondition;
  int level = 0;  // thresholds reached
  Words description;

  // How far the next level is, counted from the last threshold on. Nothing is needed at the last level.
  struct Progress {
    int done = 0;
    int needed = 0;
  };
  Progress ProgressOf(int count) const;
};

// Turns what the player has done into levels, and keeps them for others to see.
class AchievementManager {
 public:
  // In the order in which players' records name them, from assets/achievements.json.
  static std::vector<Achievement>& achievements();
  // A new level was reached.
  static inline Event<const Achievement&> reached;

  // Counts all levels anew, and if wanted tells of new ones.
  static void Init(bool checkNewAchievement);
  // Something was done that has a counter of its own: "H_Kot", "Purchase", "challenge".
  static void CheckAchievement(const std::string& achievement);
  // A game that was won, by the name of its map. It may have been counted as lost when it began, which is taken back.
  static void CheckMapAchievement(const std::string& map, bool isOnline, bool decreaseFromLoses);
  static int GetWinCount(const std::string& type);

 private:
  static void MigrateOldData();
  static void SaveAchievements();
};

}  // namespace veloria
