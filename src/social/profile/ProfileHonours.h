#pragma once

#include "lists/PooledList.h"
#include "rewards/HonorCupHelper.h"
#include "services/packs/AssetBundlePack.h"
#include "social/profile/Profile.h"

namespace veloria {

// Achievements and honour cups.
class ProfileHonours : public Component, public ProfileSection {
 public:
  Ref<Object> achievementParent;
  Ref<Object> achievementNoContent;
  Ref<Object> cupParent;
  Ref<Object> honorChamberNoContent;

  void Fill(const Profile& profile) override;
  // All cups, in rows, over the page.
  void OnClickShowAllHonorCups();
  static void Describe(Type& type);

  // Fills a row with the badges of a list of pairs: achievement and level.
  static void ShowAchievements(Object& parent, const std::vector<int>& pairs);
  static void ShowCups(Object& parent, const std::vector<int>& cups);

 private:
  std::vector<int> cups_;
};

// A chamber full of honour cups, that of a player or a clan.
class ClanHonorCupController : public PooledList<AssetBundlePack::Cup, HonorCupHelper, &AssetBundlePack::Cup::id> {
 protected:
  void Show(HonorCupHelper& view, const AssetBundlePack::Cup& cup) override { view.Init(cup); }
};

}  // namespace veloria
