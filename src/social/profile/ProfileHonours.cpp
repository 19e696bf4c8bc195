/*
 * Shows a player's achievements and honour cups. Fill rebuilds both rows from the profile and
 * switches on the notes for empty ones. It keeps the cup ids for the page with all cups, and
 * starts ShowOff, which moves the row of cups from its end to its beginning.
 */
#include "social/profile/ProfileHonours.h"

#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "player/cosmetics/CardUtil.h"
#include "rewards/HonorCupHelper.h"
#include "rewards/achievements/UIAchievement.h"
#include "social/clans/HonourChamber.h"
#include "ui/lists/scrolling/ScrollRectUtil.h"

namespace veloria {

VELORIA_COMPONENT(ProfileHonours)

void ProfileHonours::Describe(Type& type) {
  VELORIA_FIELDS(ProfileHonours, achievementParent, achievementNoContent, cupScroll, cupParent, honorChamberNoContent);
  VELORIA_OPERATIONS(ProfileHonours, OnClickShowAllHonorCups);
}

void ProfileHonours::ShowAchievements(Object& parent, const std::vector<int>& pairs) {
  parent.DestroyChildren();
  // A number without a level at the end is ignored: {7, 2, 9} gives one badge, achievement 7 at
  // level 2. Likewise, Fill shows the empty note for fewer than two numbers.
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
  // The earlier routine is stopped because its cups have just been replaced. ShowOff takes the
  // first and last cup without checking, so it must not start without cups.
  showingOff_.Stop();
  if (!cups_.empty() && IsShown()) showingOff_ = StartRoutine(ShowOff());
}

void ProfileHonours::OnClickShowAllHonorCups() { ClanHonorCupController::Open(cups_); }

Routine ProfileHonours::ShowOff() {
  constexpr float pause = 1;
  constexpr float perSecond = 2;
  co_await NextFrame();  // waits for the next frame, in which the new honour cups have their positions
  ScrollRectUtil::FocusOnItem(*cupScroll, *cupParent->Children().back());
  co_await Seconds(pause);
  co_await ScrollRectUtil::FocusOnItemCoroutine(cupScroll, cupParent->Children().front(), perSecond);
}

}  // namespace veloria
