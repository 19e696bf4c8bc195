#pragma once

#include "lists/RowList.h"
#include "rewards/HonorCupHelper.h"
#include "services/packs/AssetBundlePack.h"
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
  void OnClickShowAllHonorCups() { OpenChamber(cups_); }
  static void Describe(Type& type);

  // Shows a player's achievements as a row of badges. In `pairs`, the number of each achievement is followed by its
  // level.
  static void ShowAchievements(Object& parent, const std::vector<int>& pairs);
  static void ShowCups(Object& parent, const std::vector<int>& cups);
  // Opens the window with the honour cups of a player or a clan.
  static void OpenChamber(const std::vector<int>& cups);

 private:
  // Scrolls slowly through the player's honour cups when the profile opens, from the last one to the first.
  Routine ShowOff();

  std::vector<int> cups_;
  RoutineHandle showingOff_;
};

// A shelf with up to nine honour cups.
class ClanHonorCupCellView : public Component {
 public:
  std::vector<Ref<HonorCupHelper>> honorCups;

  void SetData(const std::vector<AssetBundlePack::Cup>& cups);
  static void Describe(Type& type);
};

// The window with all honour cups of a player or a clan.
class ClanHonorCupController : public RowList<AssetBundlePack::Cup, ClanHonorCupCellView, &AssetBundlePack::Cup::id> {
 public:
  void Awake() override;
};

}  // namespace veloria
