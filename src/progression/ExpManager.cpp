/*
 * Moves earned experience into the player's level in small steps, and stores and shows each of
 * them. Earn only notes an amount; IncreaseExp later divides it up, Add books each part, and
 * CheckForLvlup raises the level and waits for its animations. What has been noted but not added
 * is stored, and Start has it added. XpManagerInit has to load the stored experience before an
 * award runs, because Add writes `currentExp_` back.
 */
#include "progression/ExpManager.h"

#include "app/GameManager.h"
#include "app/analytics/AppMetricaManager.h"
#include "app/player/PlayerData.h"
#include "base/Json.h"
#include "base/Numbers.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Bar.h"
#include "lobby/UnlockMapHelper.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ExpManager)

namespace {

constexpr const char* earnedKey = "earned_exp";
constexpr int steps = 20;

}  // namespace

void ExpManager::Describe(Type& type) {
  type.Field("progressBar", &ExpManager::progressBar);
  type.Field("progressText", &ExpManager::progressText);
  type.Field("animation", &ExpManager::animation);
}

void ExpManager::Awake() {
  instance = this;
  const Json table = Json::Parse(ReadFile(Application::AssetsFolder() + "/levels.json").value_or("{}"));
  // An empty entry for level 0, so that a level is its own index and level 1 has a predecessor to
  // compare its border with.
  levels_.emplace_back();
  for (const Json& group : table["groups"].Entries()) {
    const Picture border = Picture::Named(group["border"].As<std::string>());
    // Each group goes on where the last one stopped. With a base of 100, 50 for each level and an
    // end at 3, levels 1 to 3 need 150, 200 and 250, and the next group begins at 4.
    for (int level = static_cast<int>(levels_.size()); level <= group["until"].As<int>(); ++level) {
      const int maxValue = group["base"].As<int>() + group["each"].As<int>() * level;
      // The first value is the number of the level that follows, which CheckForLvlup takes as the
      // new level.
      levels_.push_back({level + 1, maxValue, border != levels_.back().avatarBorder, false, border});
    }
  }
  levels_.back().lastLvl = true;
}

void ExpManager::Start() {
  if (Earned() > 0) GameManager::instance->IncreaseExp(0);
}

// A level outside the table gets the nearest entry: 0 counts as 1, and 60 in a table of 50 levels
// as 50.
const ExpManager::Experince& ExpManager::CurrentLvl() const {
  const int level = std::clamp(GameManager::instance->Level(), 1, static_cast<int>(levels_.size()) - 1);
  return levels_[static_cast<std::size_t>(level)];
}

void ExpManager::XpManagerInit() {
  currentExp_ = Preferences::GetInt("currentexp");
  UIManager::instance->SetAvatarBorder(CurrentLvl().avatarBorder, CurrentLvl().index - 1);
  ShowProgress();
  UnlockOfflineMaps(false);
}

void ExpManager::ShowProgress() {
  const int maxValue = CurrentLvl().maxValue;
  progressBar->maximum = static_cast<float>(maxValue);
  progressBar->Set(static_cast<float>(currentExp_));
  // The text stops at the maximum: 265 of 250 is shown as 250 / 250.
  progressText->text = FormatInteger(std::min(currentExp_, maxValue)) + " / " + FormatInteger(maxValue);
}

// --- Awards ---

int ExpManager::Earned() { return Preferences::GetInt(earnedKey); }
// Add passes negative values to take off what it has booked; the stored amount stops at 0.
void ExpManager::Earn(int value) { PlayerData::Save(earnedKey, std::max(Earned() + value, 0)); }

// A second call waits for the first, as both would otherwise divide up the same stored amount and
// add it twice.
Routine ExpManager::IncreaseExp(std::function<void()> onDone) {
  if (isAdding_) co_await While([this] { return isAdding_; });
  isAdding_ = true;
  co_await AddEarned();
  isAdding_ = false;
  if (onDone) onDone();
}

Routine ExpManager::AddEarned() {
  // 47 gives 20 steps of 2 and a rest of 7; 15 gives empty steps and a rest of 15. What is earned
  // meanwhile isn't part of this award.
  const int value = Earned();
  const int part = value / steps;
  const int rest = value % steps;
  // One variant of the game is a little more generous than it says.
  const bool isExact = GameManager::instance->Setting("coin_off", std::string("b")) == "b";
  for (int step = 0; step < steps && !IsComplete(); ++step) {
    co_await Add(part, part);
    co_await NextFrame();
  }
  // With 47, the generous variant adds 9 here but takes only 7 off the earned amount.
  if (!IsComplete()) co_await Add(isExact ? rest : part + rest, rest);
  if (IsComplete()) Earn(-Earned());  // there is nothing left to reach
  GameManager::instance->SaveOnline();
}

// `value` goes to the level and `earned` off the stored amount in the same step, so an interrupted
// award leaves only its remainder for later.
Routine ExpManager::Add(int value, int earned) {
  currentExp_ += value;
  PlayerData::Save("currentexp", currentExp_);
  Earn(-earned);
  ShowProgress();
  co_await CheckForLvlup();
  if (value > 0) AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->exp);
}

Routine ExpManager::CheckForLvlup() {
  if (CurrentLvl().lastLvl || currentExp_ < CurrentLvl().maxValue) co_return;
  GameManager& game = *GameManager::instance;
  UIManager& ui = *UIManager::instance;
  AudioManager& audio = *AudioManager::instance;

  // What was too much for the old level is lost.
  const int level = CurrentLvl().index;
  // At 240 of 250, a part of 25 brings the next level with 0, and 15 are gone.
  currentExp_ = 0;
  PlayerData::Save("currentexp", 0);
  // From here on CurrentLvl() is the new level, which the border below relies on. That is why its
  // number was read before.
  game.SetLevel(level);
  AppMetricaManager::CheckLevelReport(level);
  UnlockMapHelper::Instance->CheckLevel();
  UnlockOfflineMaps(true);

  audio.PlayAudioEffectPanel(audio.lvlUp);
  co_await PlayAnimation("level-up");
  if (CurrentLvl().newBoarder) {
    audio.PlayAudioEffectPanel(audio.changeBorder);
    ui.SetAvatarBorder(CurrentLvl().avatarBorder, level);
    co_await PlayAnimation("new-border");
  }
  ui.SetLevel();
  // Empties the bar only after the animations; until now it showed the old level as full.
  ShowProgress();
  game.MapActivate();
  co_await UnlockMapHelper::Instance->IECheckLevel();
}

Routine ExpManager::PlayAnimation(const char* clip) {
  // A hidden animation is skipped, so that the award doesn't wait for it.
  if (!animation->IsActiveAndEnabled()) co_return;
  animation->Play(clip);
  co_await While([this] { return animation->IsPlaying(); });
}

// --- Maps ---

void ExpManager::BackendMapActive() {
  const Json& settings = GameManager::instance->AppData();
  const auto& maps = UIManager::instance->offlineGameModeInfo;
  for (std::size_t i = 0; i < maps.size(); ++i) {
    const Json* active = settings.Find("offline_active" + std::to_string(i));
    // The first missing number ends the search, and the maps from there on keep their setting.
    if (!active) return log::Info("No Backend Fee or Reward");
    maps[i]->active = active->As<int>() == 1;
  }
}

void ExpManager::UnlockOfflineMaps(bool isNews) {
  const int level = GameManager::instance->Level();
  for (const OfflineMapRecord& map : UIManager::instance->currentOfflineGameModeInfo) {
    const std::string key = "Unlock_" + map->id;
    // Comparing for equality is enough because levels are gained one at a time. The stored mark
    // keeps a map from being announced twice, and XpManagerInit sets it without an announcement.
    if (map->lvlNeed != level || Preferences::GetInt(key) == 1) continue;
    Preferences::SetInt(key, 1);
    if (isNews) UnlockMapHelper::Instance->Announce(map);
  }
}

}  // namespace veloria
