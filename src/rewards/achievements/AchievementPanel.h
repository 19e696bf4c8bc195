#pragma once

#include "rewards/achievements/UIAchievement.h"
#include "ui/lists/PooledList.h"

namespace veloria {

// The list of the player's achievements on the achievements page. Each entry is an index into the list of all
// achievements.
class AchievementList : public PooledList<int, UIAchievement> {};

// The page with all achievements.
class AchievementPage : public Component {
 public:
  Ref<AchievementList> list;

  void OnEnable() override;
  static void Describe(Type& type);
};

// Announces each new level of an achievement, wherever the player is. Some announcements wait until the player has left
// the table. Also opens the page with all achievements.
class AchievementPanel : public Component {
 public:
  void Open();

  void Awake() override;
  void Start() override;
  static void Describe(Type& type);

 private:
  void ShowAchievementPanel(const Achievement& achievement);
};

}  // namespace veloria
