#include "social/profile/ProfileHonours.h"

#include "achievements/UIAchievement.h"
#include "cosmetics/CardUtil.h"
#include "engine/scene/SceneFiles.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileHonours)
VELORIA_COMPONENT(ClanHonorCupController)

void ProfileHonours::Describe(Type& type) {
  type.Field("achievementParent", &ProfileHonours::achievementParent);
  type.Field("achievementNoContent", &ProfileHonours::achievementNoContent);
  type.Field("cupParent", &ProfileHonours::cupParent);
  type.Field("honorChamberNoContent", &ProfileHonours::honorChamberNoContent);
  type.Operation("OnClickShowAllHonorCups", &ProfileHonours::OnClickShowAllHonorCups);
}

void ProfileHonours::ShowAchievements(Object& parent, const std::vector<int>& pairs) {
  parent.DestroyChildren();
  for (std::size_t i = 0; i + 1 < pairs.size(); i += 2) {
    Instantiate("main/achievement", &parent).Get<UIAchievement>().LeaderBoardInit(pairs[i], pairs[i + 1]);
  }
}

void ProfileHonours::ShowCups(Object& parent, const std::vector<int>& cups) {
  parent.DestroyChildren();
  for (const int id : cups) {
    Instantiate("main/honour-cup", &parent).Get<HonorCupHelper>().Init(HonorCupUtil::GetHonorCupById(id));
  }
}

void ProfileHonours::Fill(const Profile& profile) {
  ShowAchievements(*achievementParent, profile.data.achievementIndexes);
  achievementNoContent->SetActive(profile.data.achievementIndexes.size() < 2);
  cups_ = profile.data.chamberCups;
  ShowCups(*cupParent, cups_);
  honorChamberNoContent->SetActive(profile.data.chamberCups.empty());
}

void ProfileHonours::OnClickShowAllHonorCups() {
  static Ref<Object> panel;
  UIManager& ui = *UIManager::instance;
  if (!panel) panel = BuildPart("main/honour-chamber", ui.GetObject().Get("pages"));
  std::vector<AssetBundlePack::Cup> cups;
  for (const int id : cups_) cups.push_back(HonorCupUtil::GetHonorCupById(id));
  panel->FindBelow<ClanHonorCupController>()->LoadData(std::move(cups));
  panel->MoveLast();
  ui.OpenPopup(panel);
}

}  // namespace veloria
