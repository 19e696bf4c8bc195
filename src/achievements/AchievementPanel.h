#pragma once

#include "achievements/UIAchievement.h"
#include "lists/PooledList.h"

namespace veloria {

// The player's achievements, as numbers into the list of all.
class AchievementList : public PooledList<int, UIAchievement> {};

// The page of all achievements.
class AchievementPage : public Component {
 public:
  Ref<AchievementList> list;

  void OnEnable() override;
  static void Describe(Type& type);
};

// Tells of a new level as soon as it is reached, wherever the player is, and opens the page.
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
