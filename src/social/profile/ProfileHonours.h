#pragma once

#include "lists/RowList.h"
#include "rewards/HonorCupHelper.h"
#include "services/packs/AssetBundlePack.h"
#include "social/profile/Profile.h"

namespace veloria {

class ScrollRect;

// Achievements and honour cups.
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

  // Fills a row with the badges of a list of pairs: achievement and level.
  static void ShowAchievements(Object& parent, const std::vector<int>& pairs);
  static void ShowCups(Object& parent, const std::vector<int>& cups);
  // The cups of a player or a clan, in rows, over the page.
  static void OpenChamber(const std::vector<int>& cups);

 private:
  // Runs along the cups, from the last to the first.
  Routine ShowOff();

  std::vector<int> cups_;
  RoutineHandle showingOff_;
};

// A shelf of nine honour cups; places without a cup stay empty.
class ClanHonorCupCellView : public Component {
 public:
  std::vector<Ref<HonorCupHelper>> honorCups;

  void SetData(const std::vector<AssetBundlePack::Cup>& cups);
  static void Describe(Type& type);
};

// A chamber full of honour cups, that of a player or a clan.
class ClanHonorCupController : public RowList<AssetBundlePack::Cup, ClanHonorCupCellView, &AssetBundlePack::Cup::id> {
 public:
  void Awake() override;
};

}  // namespace veloria
