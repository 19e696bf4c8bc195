/*
 * Shows achievements in two ways: as a page that the player opens, and as brief news when one is
 * reached. The panel starts to listen to AchievementManager in Awake and calls its Init in Start.
 * It builds each view at its first use and keeps it for later.
 */
#include "achievements/AchievementPanel.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "progression/AchievementManager.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(AchievementList)
VELORIA_COMPONENT(AchievementPage)
VELORIA_COMPONENT(AchievementPanel)

void AchievementPage::Describe(Type& type) { type.Field("list", &AchievementPage::list); }

// What was begun stands first.
void AchievementPage::OnEnable() {
  const std::vector<Achievement>& all = AchievementManager::achievements();
  std::vector<int> order;
  // Two passes keep the manager's order within each group: win counts of 0, 3, 0, 1 give the order
  // 1, 3, 0, 2. The list gets these indexes, not the achievements.
  for (const bool isBegun : {true, false}) {
    for (std::size_t i = 0; i < all.size(); ++i) {
      if (AchievementManager::GetWinCount(all[i].type) > 0 == isBegun) order.push_back(static_cast<int>(i));
    }
  }
  list->LoadData(std::move(order));
}

void AchievementPanel::Describe(Type& type) { type.Operation("Open", &AchievementPanel::Open); }

void AchievementPanel::Awake() {
  AchievementManager::reached.Add(*this, [this](const Achievement& achievement) { ShowAchivementPanel(achievement); });
}

void AchievementPanel::Start() { AchievementManager::Init(false); }

void AchievementPanel::Open() {
  UIManager& ui = *UIManager::instance;
  if (!page_) page_ = BuildPart("main/achievements", ui.GetObject().Get("pages"));
  ui.ShowOver(page_);
}

void AchievementPanel::ShowAchivementPanel(const Achievement& achievement) {
  Object& gifts = UIManager::instance->GetObject().Get("gifts");
  if (!news_) news_ = BuildPart("main/achievement-news", gifts).Get<Animation>();
  Object& panel = news_->GetObject();
  panel.Get("badge").Get<Image>().picture = achievement.sprite;
  panel.Get("what").Get<Translation>().Set(achievement.descrptionFa, achievement.descrptionEn);
  panel.SetActive(true);
  news_->Play();
  AudioManager::instance->PlayAudioEffectPanel(AudioManager::instance->achivmentDone);
  // Waits in a routine, so the caller goes on while the animation plays; then the news is hidden
  // but kept for the next achievement.
  StartRoutine([this]() -> Routine {
    co_await While([this] { return news_->IsPlaying(); });
    news_->GetObject().SetActive(false);
  });
}

}  // namespace veloria
