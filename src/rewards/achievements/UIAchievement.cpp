/*
 * Fills a cell with an achievement in one of two ways. For the player's own achievements, SetData
 * looks up the entry and its win count and leaves the rest to Init, which shows colour and
 * progress. LeaderBoardInit takes the index and level from another player's record and shows no
 * progress. Both ways end in ShowStars.
 */
#include "rewards/achievements/UIAchievement.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Translation.h"
#include "games/progression/AchievementManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(UIAchievement)

namespace {

constexpr Color unreached{0.45f, 0.45f, 0.55f, 1};

}  // namespace

void UIAchievement::Describe(Type& type) {
  VELORIA_FIELDS(UIAchievement, achievementImg, description);
  VELORIA_OPTIONAL_FIELDS(UIAchievement, bar, achievementTxt, starts);
  VELORIA_OPERATIONS(UIAchievement, ShowDescription);
}

void UIAchievement::SetData(int index) {
  const Achievement& achievement = AchievementManager::achievements().at(static_cast<std::size_t>(index));
  Init(achievement, AchievementManager::GetWinCount(achievement.type));
}

void UIAchievement::Init(const Achievement& achievement, int winCount) {
  achievementImg->picture = achievement.sprite;
  // Level 0 is drawn in the dim colour; the first level brings the default colour but no star yet.
  achievementImg->color = achievement.level > 0 ? Color() : unreached;
  description->Set(achievement.description);
  const auto [done, needed] = achievement.ProgressOf(winCount);
  bar->GetObject().SetActive(needed > 0);
  if (needed > 0) {
    bar->maximum = static_cast<float>(needed);
    bar->Set(static_cast<float>(done));
    const std::string from = std::to_string(done), to = std::to_string(needed);
    achievementTxt->Set({.fa = from + " از " + to, .en = from + "/" + to});  // ۰/۱۰ would read as a decimal
  }
  ShowStars(achievement.level);
}

void UIAchievement::LeaderBoardInit(int achievementIndex, int achievementLevel) {
  const std::vector<Achievement>& all = AchievementManager::achievements();
  const bool isKnown = achievementIndex >= 0 && achievementIndex < static_cast<int>(all.size());
  // Also switches a reused cell on again after it was hidden for an unknown index.
  GetObject().SetActive(isKnown);
  if (!isKnown) return;
  const Achievement& achievement = all[static_cast<std::size_t>(achievementIndex)];
  achievementImg->picture = achievement.sprite;
  achievementImg->color = Color();
  description->Set(achievement.description);
  if (bar) bar->GetObject().SetActive(false);
  ShowStars(achievementLevel);
}

// Shows one star for each level of an achievement above the first.
void UIAchievement::ShowStars(int level) {
  // Level 3 lights the first two stars. The comparison is in int because level 0 gives -1, which
  // as an unsigned number would light them all.
  for (std::size_t i = 0; i < starts.size(); ++i) starts[i]->SetActive(static_cast<int>(i) < level - 1);
}

void UIAchievement::ShowDescription() { Tell({.fa = description->fa, .en = description->en}); }

}  // namespace veloria
