#include "rewards/achievements/AchievementPanel.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "games/progression/AchievementManager.h"
#include "player/UnseenResult.h"
#include "player/economy/Trades.h"
#include "rewards/ReachedNews.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(AchievementList)
VELORIA_COMPONENT(AchievementPage)
VELORIA_COMPONENT(AchievementPanel)

void AchievementPage::Describe(Type& type) { VELORIA_FIELDS(AchievementPage, list); }

// Achievements that the player has begun come first.
void AchievementPage::OnEnable() {
  const std::vector<Achievement>& all = AchievementManager::achievements();
  std::vector<int> order;
  for (const bool isBegun : {true, false}) {
    for (std::size_t i = 0; i < all.size(); ++i) {
      if (AchievementManager::GetWinCount(all[i].type) > 0 == isBegun) order.push_back(static_cast<int>(i));
    }
  }
  list->LoadData(std::move(order));
}

void AchievementPanel::Describe(Type& type) { VELORIA_OPERATIONS(AchievementPanel, Open); }

void AchievementPanel::Awake() {
  AchievementManager::reached.Add(*this, [this](const Achievement& achievement) {
    StartRoutine([this, achievement, isLate = Trades::IsLate()]() -> Routine {
      co_await NextFrame();
      // If the announcement of an achievement could give away who wins the game at the table, it waits until the player
      // has left the table. An achievement for a purchase that was only completed later waits as well, since the
      // purchase itself is shown after the game.
      co_await While([isLate] { return (isLate || UnseenResult::Exists()) && UIManager::instance->IsAtTable(); });
      ShowAchievementPanel(achievement);
    });
  });
}

void AchievementPanel::Start() { AchievementManager::Init(false); }

void AchievementPanel::Open() { UIManager::instance->ShowOver(Panels::Page("main/achievements")); }

void AchievementPanel::ShowAchievementPanel(const Achievement& achievement) {
  TellOfReached("main/achievement-news", achievement.description, [badge = achievement.sprite](Object& news) {
    news.Get("badge").Get<Image>().picture = badge;
    AudioManager::instance->PlayAudioEffectPanel(AudioManager::instance->achievementDone);
  });
}

}  // namespace veloria
