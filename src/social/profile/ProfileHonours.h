#pragma once

#include "lists/RowList.h"
#include "rewards/HonorCupHelper.h"
#include "services/packs/AssetBundlePack.h"
#include "social/profile/Profile.h"

namespace veloria {

class ScrollRect;

// The achievements and honour cups of a player.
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

  // Fills a row with the badges for a list of pairs: an achievement and its level.
  static void ShowAchievements(Object& parent, const std::vector<int>& pairs);
  static void ShowCups(Object& parent, const std::vector<int>& cups);
  // Shows the honour cups of a player or a clan in rows, over the page.
  static void OpenChamber(const std::vector<int>& cups);

 private:
  // Scrolls along the cups, from the last to the first.
  Routine ShowOff();

  std::vector<int> cups_;
  RoutineHandle showingOff_;
};

// A shelf for nine honour cups; places without a cup stay empty.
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
