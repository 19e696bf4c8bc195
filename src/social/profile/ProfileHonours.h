#pragma once

#include "social/profile/Profile.h"

namespace veloria {

class ScrollRect;

// The achievements and honour cups in a player's profile.
class ProfileHonours : public Component, public ProfileSection {
 public:
  Ref<Object> achievementParent;
  Ref<Object> achievementNoContent;
  Ref<ScrollRect> cupScroll;
  Ref<Object> cupParent;
  Ref<Object> honorChamberNoContent;

  void Fill(const Profile& profile) override;
  void OnClickShowAllHonorCups();
  static void Describe(Type& type);

  // Shows a player's achievements as a row of badges. In `pairs`, the number of each achievement is followed by its
  // level.
  static void ShowAchievements(Object& parent, const std::vector<int>& pairs);
  static void ShowCups(Object& parent, const std::vector<int>& cups);

 private:
  // Scrolls slowly through the player's honour cups when the profile opens, from the last one to the first.
  Routine ShowOff();

  std::vector<int> cups_;
  RoutineHandle showingOff_;
};

}  // namespace veloria
