#include "games/progression/ExpManager.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Bar.h"
#include "games/progression/GameRewards.h"
#include "player/PlayerData.h"
#include "player/UnseenResult.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/analytics/AppMetricaManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/menu/MenuCounters.h"
#include "ui/menu/ProfilePanel.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ExpManager)

namespace {

constexpr const char* earnedKey = "earned_exp";
constexpr int steps = 20;

// Experience is added to the player's level in 20 equal steps, and a last one for the remainder of the division. This
// is the size of the last step. With one setting of the configuration it is as large as an equal step and the remainder
// together, so the player gets a little more than they have earned.
int LastStep(int value) {
  const bool isExact = GameSettings::Setting("coin_off", std::string("b")) == "b";
  return value % steps + (isExact ? 0 : value / steps);
}

}  // namespace

void ExpManager::Describe(Type& type) { VELORIA_FIELDS(ExpManager, progressBar, progressText, animation); }

std::vector<ExpManager::Follower>& ExpManager::Followers() {
  static std::vector<Follower> followers;
  return followers;
}

void ExpManager::Register(Follower follower) {
  std::vector<Follower>& all = Followers();
  const auto place = std::ranges::upper_bound(all, follower.news, {}, &Follower::news);
  all.insert(place, std::move(follower));
}

void ExpManager::RegisterAtLevel(int level, std::function<void()> begin, std::function<Words()> name) {
  Register({.reached = [level, begin = std::move(begin)](int reached) {
    if (reached == level) begin();
  }});
  if (name) Beginnings()[level] = std::move(name);
}

std::map<int, std::function<Words()>>& ExpManager::Beginnings() {
  static std::map<int, std::function<Words()>> names;
  return names;
}

Words ExpManager::BeginsAt(int level) {
  const auto found = Beginnings().find(level);
  return found == Beginnings().end() ? Words() : found->second();
}

void ExpManager::Start() {
  XpManagerInit();
  // Experience from a game is added only after the player has seen the game's result.
  if (Earned() > 0 && !UnseenResult::Exists()) StartRoutine(AddInTurn());
}

// Adds experience that was earned before the game was last closed, as soon as no other window is in the way.
Routine ExpManager::AddInTurn() {
  const WindowTurn turn(WindowTurn::Rank::Result);
  co_await turn.Comes();
  GameRewards::instance->IncreaseExp(0);
}

const Experience& ExpManager::CurrentLvl() { return LevelAt(Economy::Level()); }

void ExpManager::XpManagerInit() {
  currentExp_ = Preferences::GetInt("currentexp");
  ProfilePanel::instance->SetAvatarBorder(CurrentLvl().index - 1);
  ShowProgress(currentExp_);
}

void ExpManager::ShowProgress(int points) {
  shownExp_ = points;
  const int maxValue = CurrentLvl().maxValue;
  progressBar->maximum = static_cast<float>(maxValue);
  progressBar->Set(static_cast<float>(points));
  progressText->text = FormatInteger(std::min(points, maxValue)) + " / " + FormatInteger(maxValue);
}

bool ExpManager::IsRising() const { return shownExp_ < currentExp_ && UIManager::instance->IsMenuOpen(); }

void ExpManager::Raise(int points) {
  constexpr float fade = 0.4f;  // how long the menu takes to appear, in seconds
  if (points <= 0 || seenFor_ < fade) return;
  ShowProgress(shownExp_ + points);
  AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->exp);
}

void ExpManager::Update() {
  constexpr int part = 10;
  seenFor_ = UIManager::instance->IsMenuOpen() ? seenFor_ + Time::DeltaTime() : 0;
  Raise((currentExp_ - shownExp_ + part - 1) / part);
}

// --- Awards ---

int ExpManager::Earned() { return Preferences::GetInt(earnedKey); }
void ExpManager::Earn(int value) { PlayerData::Save(earnedKey, std::max(Earned() + value, 0)); }

bool ExpManager::ReachesLevel() const { return LevelAfter(Earned()) > Economy::Level(); }

int ExpManager::LevelAfter(int gained) const {
  int level = Economy::Level();
  int points = currentExp_;
  for (int step = 0; step <= steps && !LevelAt(level).lastLvl; ++step) {
    points += step < steps ? gained / steps : LastStep(gained);
    if (points < LevelAt(level).maxValue) continue;
    level = LevelAt(level).index;
    points = 0;
  }
  return level;
}

Routine ExpManager::IncreaseExp(std::function<void()> onDone) {
  if (isAdding_) co_await While([this] { return isAdding_; });
  isAdding_ = true;
  co_await AddEarned();
  isAdding_ = false;
  co_await While([this] { return IsRising(); });
  if (onDone) onDone();
}

Routine ExpManager::AddEarned() {
  const int value = Earned();
  const int part = value / steps;
  for (int step = 0; step < steps && !IsComplete(); ++step) {
    co_await Add(part, part);
    co_await NextFrame();
  }
  if (!IsComplete()) co_await Add(LastStep(value), value % steps);
  if (IsComplete()) Earn(-Earned());  // at the highest level, further experience is lost
  ProfileUpload::SaveOnline();
}

Routine ExpManager::Add(int value, int earned) {
  currentExp_ += value;
  PlayerData::Save("currentexp", currentExp_);
  Earn(-earned);
  Raise(value);
  co_await CheckForLevelUp();
}

Routine ExpManager::CheckForLevelUp() {
  if (CurrentLvl().lastLvl || currentExp_ < CurrentLvl().maxValue) co_return;
  AudioManager& audio = *AudioManager::instance;

  ShowProgress(currentExp_);
  const int level = CurrentLvl().index;
  Reach(level);
  MenuCounters::instance->SetLevel();

  audio.PlayAudioEffectPanel(audio.lvlUp);
  co_await PlayAnimation("level-up");
  if (CurrentLvl().newBorder) {
    audio.PlayAudioEffectPanel(audio.changeBorder);
    ProfilePanel::instance->SetAvatarBorder(level);
    co_await PlayAnimation("new-border");
  }
  ShowProgress(currentExp_);
  for (const Follower& follower : std::vector(Followers())) {
    if (follower.show) co_await follower.show();
  }
}

// Saves the new level together with everything that it brings, so that the player can't have the level without its
// gifts.
void ExpManager::Reach(int level) {
  const Preferences::Hold hold;
  currentExp_ = 0;  // experience beyond what the player needed for the new level is lost
  PlayerData::Save("currentexp", 0);
  Economy::SetLevel(level);
  AppMetricaManager::CheckLevelReport(level);
  for (const Follower& follower : Followers()) {
    if (follower.reached) follower.reached(level);
  }
}

bool ExpManager::IsPrestigeOffered() const {
  return CurrentLvl().prestigePrice > 0 && lastPrestige_ != Economy::Level() && !IsComplete();
}

bool ExpManager::PrestigeSubmit() {
  const int price = CurrentLvl().prestigePrice;
  if (!IsPrestigeOffered() || !Economy::CheckCanPayCoinPrice(price, true)) return false;
  const Preferences::Hold hold;
  lastPrestige_ = Economy::Level();
  Economy::DecreaseCoin(price, "Prestige");
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Coin, static_cast<float>(price),
                                      "Prestige", "Prestige" + std::to_string(CurrentLvl().index));
  GameRewards::instance->IncreaseExp(prestigeExp);
  return true;
}

void ExpManager::ShowNewBorder() {
  StartRoutine([this]() -> Routine {
    co_await Until([] { return UIManager::instance->IsMenuOpen(); });
    AudioManager::instance->PlayAudioEffectPanel(AudioManager::instance->changeBorder);
    co_await PlayAnimation("new-border");
  });
}

Routine ExpManager::PlayAnimation(const char* clip) {
  if (!animation->IsActiveAndEnabled()) co_return;
  animation->Play(clip);
  co_await While([this] { return animation->IsPlaying(); });
}

}  // namespace veloria
