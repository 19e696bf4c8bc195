#include "social/profile/ProfileHonours.h"

#include "achievements/UIAchievement.h"
#include "cosmetics/CardUtil.h"
#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "lists/scrolling/ScrollRectUtil.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileHonours)
VELORIA_COMPONENT(ClanHonorCupCellView)
VELORIA_COMPONENT(ClanHonorCupController)

void ClanHonorCupCellView::Describe(Type& type) { VELORIA_FIELDS(ClanHonorCupCellView, honorCups); }

void ClanHonorCupCellView::SetData(const std::vector<AssetBundlePack::Cup>& cups) {
  for (std::size_t i = 0; i < honorCups.size(); ++i) {
    honorCups[i]->GetObject().SetActive(i < cups.size());
    if (i < cups.size()) honorCups[i]->Init(cups[i]);
  }
}

void ClanHonorCupController::Awake() {
  List().snapped.Add(*this, [](auto&&...) { PlaySound(AudioManager::instance->exp); });
}

void ProfileHonours::Describe(Type& type) {
  VELORIA_FIELDS(ProfileHonours, achievementParent, achievementNoContent, cupScroll, cupParent, honorChamberNoContent);
  VELORIA_OPERATIONS(ProfileHonours, OnClickShowAllHonorCups);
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
  showingOff_.Stop();
  if (!cups_.empty() && IsShown()) showingOff_ = StartRoutine(ShowOff());
}

Routine ProfileHonours::ShowOff() {
  constexpr float pause = 1;
  constexpr float perSecond = 2;
  co_await NextFrame();  // waits for the next frame, in which the new honour cups have their positions
  ScrollRectUtil::FocusOnItem(*cupScroll, *cupParent->Children().back());
  co_await Seconds(pause);
  co_await ScrollRectUtil::FocusOnItemCoroutine(cupScroll, cupParent->Children().front(), perSecond);
}

void ProfileHonours::OpenChamber(const std::vector<int>& ids) {
  Object& panel = Panels::Page("main/honour-chamber");
  std::vector<AssetBundlePack::Cup> cups;
  for (const int id : ids) cups.push_back(HonorCupUtil::GetHonorCupById(id));
  auto& shelves = *panel.FindBelow<ClanHonorCupController>();
  cups.empty() ? shelves.SetEmpty() : shelves.LoadData(cups);
  UIManager::instance->OpenPopup(panel);
}

}  // namespace veloria
