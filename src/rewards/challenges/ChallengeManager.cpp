#include "rewards/challenges/ChallengeManager.h"

#include <cstdint>
#include <limits>

#include "base/AtStart.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Version.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "games/progression/AchievementManager.h"
#include "games/progression/Deeds.h"
#include "games/progression/ExpManager.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "rewards/ReachedNews.h"
#include "rewards/Rewards.h"
#include "rewards/challenges/UIChallenge.h"
#include "services/backend/Social.h"
#include "services/settings/Configuration.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ChallengeManager)

namespace {

constexpr const char* levelKey = "challeng_level";
constexpr const char* countsKey = "challenges_data";
constexpr const char* metaKey = "challenges_meta_data";
constexpr const char* idKey = "challenge_id";
// The preference that remembers a completed step of the challenge until the player gets the reward for it. It holds the
// step's index plus one.
constexpr const char* reachedKey = "challenge_reached";
// The preference that stores the reward for the completed step until it is paid.
constexpr const char* prizeKey = "challenge_prize";

constexpr int firstLevel = 2;

// Reports each completed step of the challenge to the server, again and again until the server confirms it, because the
// player's chances in the raffle depend on these steps.
constexpr const char* trade = "challenge";
VELORIA_AT_START {
  Trades::Register(trade, {.ask = [](const Json& what, const std::string& key, const Post::Callback& onDone,
                                     const Post::Callback& onError) {
                     Social::DoChallengeProgressAction(static_cast<ChallengeProgressAction>(what["action"].As<int>()),
                                                       what["challenge"].As<std::string>(), what["step"].As<int>(),
                                                       what["cup"].As<int>(), 0, 0, onDone, onError, key);
                   }});
}

// Prepares challenges at the game's start. This happens even if no challenge is running, since the reward for a step of
// the last one may not have been paid yet.
const StartRequest whichOneRuns("ChallengeManager.Init", [] {
  World::Get().queue.Post([] {
    if (ChallengeManager::instance) ChallengeManager::instance->Init();
  });
});

// The name of the week's challenge, if one runs today. New players can look forward to it before `activeChallenge` is
// known, which is only set from level 2 on.
Words PromisedName() {
  return Configuration::IsChallengeRunning() ? Words{.fa = "چالش هفته", .en = "weekly challenge"} : Words();
}

// Starts the challenge for new players as soon as they reach level 2.
VELORIA_AT_START {
  ExpManager::RegisterAtLevel(firstLevel, [] { ChallengeManager::instance->Init(); }, PromisedName);
}

// How often the player has done each thing that counts for the challenge, such as winning a game.
Json Counts() { return Preferences::GetRecord(countsKey); }

int NumberOf(const std::optional<std::string>& text) { return ParseNumber<int>(text.value_or("")); }

}  // namespace

void ChallengeManager::Awake() {
  Deeds::counted.Add(*this, [this](const std::string& deed, int amount) { CheckChallengeWinConditions(deed, amount); });
}

int ChallengeManager::challeng_level() { return Preferences::GetInt(levelKey); }
ChallengeMetaData ChallengeManager::MetaData() { return ChallengeMetaData::Read(Preferences::GetString(metaKey)); }
void ChallengeManager::SetMetaData(const ChallengeMetaData& data) { PlayerData::Save(metaKey, data.Write()); }

// --- Which one runs ---

void ChallengeManager::Init() {
  log::Guard("ChallengeManager Init Error", [this] {
    if (Economy::Level() < firstLevel) return;
    GetActiveChallenge();
    const bool isActive = CheckChallengeTimeActive();
    if (!isActive) activeChallenge.reset();
    changed.Invoke();
    if (isActive) Complete();  // pays the reward for a completed step if the game was closed before it could be paid
  });
}

void ChallengeManager::GetActiveChallenge() {
  activeChallenge.reset();
  isLotteryBegin = false;
  if (!Application::IsReachable()) return whichOneRuns.GotNoAnswer();
  const std::vector<Challenge>& all = Configuration::EventData();
  const auto active = std::ranges::find_if(all, &Challenge::active);
  if (active == all.end()) return ResetChallengesData();
  activeChallenge = *active;
}

bool ChallengeManager::CheckChallengeTimeActive() {
  if (!activeChallenge) return false;
  if (DateTime::FromUnixSeconds(activeChallenge->end_date) > Configuration::ServerTime()) {
    if (Preferences::GetString(idKey) != activeChallenge->uid) {
      ResetChallengesData();
      PlayerData::Save(idKey, activeChallenge->uid);
    }
    UpdateChallengeMetaData();
    return challeng_level() < static_cast<int>(activeChallenge->steps.size()) || IsLotteryChallenge();
  }
  if (!IsLotteryChallenge()) {
    ResetChallengesData();
    return false;
  }
  UpdateChallengeMetaData();
  isLotteryBegin = true;
  return true;
}

bool ChallengeManager::CheckChallengeSinceVersion() const {
  bool isEnough = false;
  log::Guard("CheckChallengeSinceVersion",
             [&] { isEnough = ParseVersion(Application::Version()) >= ParseVersion(activeChallenge->version); });
  return isEnough;
}

bool ChallengeManager::IsLotteryChallenge() const {
  const auto isRaffle = [](const Challenge::Step& step) {
    for (const char* band : {"below_500", "500_1000", "abow_1000"}) {
      if (step.Number(std::string("step_extra_chance_base_") + band) > 0) return true;
    }
    return false;
  };
  return activeChallenge && std::ranges::any_of(activeChallenge->steps, isRaffle);
}

// Deletes the player's progress in a challenge that is over. If the player has completed a step whose reward isn't paid
// yet, it is paid first.
void ChallengeManager::ResetChallengesData() {
  const Preferences::Hold hold;
  if (!Preferences::GetString(prizeKey).empty()) PayReachedStep();
  PlayerData::Save(levelKey, 0);
  PlayerData::Save(reachedKey, 0);
  PlayerData::Save(countsKey, "{}");
  SetMetaData({});
}

void ChallengeManager::UpdateChallengeMetaData() const {
  ChallengeMetaData data = MetaData();
  if (data.IsInitializedBefore()) return;
  data.Fill(activeChallenge->steps, Economy::Level());
  SetMetaData(data);
}

ChallengeManager::Phase ChallengeManager::GetPhase() const {
  if (!activeChallenge) return Phase::None;
  const DateTime now = Configuration::ServerTime();
  if (isLotteryBegin || now >= DateTime::FromUnixSeconds(activeChallenge->end_date)) {
    return IsLotteryChallenge() ? Phase::Raffle : Phase::Over;
  }
  if (!CheckChallengeSinceVersion()) return Phase::TooOld;
  if (now < DateTime::FromUnixSeconds(activeChallenge->start_date)) return Phase::NotBegun;
  return EntryFee() > 0 && !MetaData().IsEntryFeePaid ? Phase::Unpaid : Phase::Running;
}

int ChallengeManager::EntryFee() const {
  int fee = 0;
  if (!activeChallenge->new_price.empty()) {
    log::Guard("The challenge's fee", [&] { fee = ParseNumber<int>(activeChallenge->new_price); });
  }
  return std::max(fee, 0);
}

void ChallengeManager::PayEntryFee() {
  Economy::DecreaseTicket(EntryFee(), "Challenge_Entry_Fee_" + activeChallenge->new_price);
  ChallengeMetaData data = MetaData();
  data.IsEntryFeePaid = true;
  SetMetaData(data);
  ProfileUpload::SaveOnline();
  changed.Invoke();
}

// --- Counting ---

std::vector<ChallengeManager::Goal> ChallengeManager::GoalsOf(int step) const {
  const auto& conditions = activeChallenge->steps.at(static_cast<std::size_t>(step)).win_conditions;
  if (!conditions || conditions->empty()) throw Error("the step has no goal");
  std::vector<Goal> goals;
  for (const Challenge::Item& condition : *conditions) {
    const bool isSetting = !goals.empty() && condition.item.starts_with("step_");
    if (isSetting) continue;
    Goal& goal = goals.emplace_back(Goal{condition.item, NumberOf(condition.item_count)});
    goal.done = step < challeng_level() ? goal.count : std::min(Counts().GetOr(goal.item, 0), goal.count);
  }
  return goals;
}

void ChallengeManager::CheckChallengeWinConditions(const std::string& winCondition, int amount) {
  if (!activeChallenge) return;
  log::Guard("Challenge", [&] {
    // Ignores what the player does before the challenge has begun or after it has ended.
    if (GetPhase() != Phase::Running || !CheckChallengeTimeActive()) return;
    const int level = challeng_level();
    if (level >= static_cast<int>(activeChallenge->steps.size())) return;
    const auto& conditions = activeChallenge->steps[static_cast<std::size_t>(level)].win_conditions;
    if (!conditions || std::ranges::find(*conditions, winCondition, &Challenge::Item::item) == conditions->end()) {
      return;
    }

    Json counts = Counts();
    const std::int64_t count = std::int64_t{counts.GetOr(winCondition, 0)} + amount;
    counts.Set(winCondition, std::clamp<std::int64_t>(count, 0, std::numeric_limits<int>::max()));
    PlayerData::Save(countsKey, counts.Write());
    const Goal goal = GoalOf(level);
    if (goal.item == winCondition && goal.done >= goal.count) ReachStep(level);
    changed.Invoke();
  });
}

void ChallengeManager::SkipStep() {
  const Goal goal = GoalOf(challeng_level());
  CheckChallengeWinConditions(goal.item, goal.count);
}

// Marks the present step of the challenge as completed, and tells the player and the server. Further calls for the same
// step only make sure that its reward gets paid.
void ChallengeManager::ReachStep(int step) {
  if (Preferences::GetInt(reachedKey) != step + 1) {
    PlayerData::Save(reachedKey, step + 1);
    NotePrize(step);
    const Challenge::Step& reached = activeChallenge->steps[static_cast<std::size_t>(step)];
    TellOfReached("main/challenge-news", Words::Split(reached.description),
                  [](Object&) { PlaySound(AudioManager::instance->collect); });
    if (MetaData().IsRaffle(step)) {
      log::Guard("The cup of a raffle", [&] {
        if (!reached.rewards || reached.rewards->empty()) throw Error("the step has no reward");
        Send(ChallengeProgressAction::Chance, step, NumberOf(reached.rewards->front().item_count));
      });
    }
  }
  Complete();
}

// --- Paying ---

void ChallengeManager::Complete() {
  if (!completing_.IsRunning()) completing_ = StartRoutine(ChallengeLevelComplete());
}

Routine ChallengeManager::ChallengeLevelComplete() {
  while (true) {
    co_await Until([] { return UIManager::instance->mainMenu->IsShown(); });
    const int step = challeng_level();
    // Stops when the challenge has ended, or when there is no completed step left whose reward has to be paid.
    if (!activeChallenge || Preferences::GetInt(reachedKey) != step + 1) co_return;
    const Preferences::Hold hold;
    // If the player has completed the step with an older version of the game, its reward wasn't stored. So it is stored
    // now.
    if (Preferences::GetString(prizeKey).empty()) NotePrize(step);
    PlayerData::Save(levelKey, step + 1);
    PayReachedStep();
    CheckChallengeProgress();
  }
}

// Stores the reward for a completed step of the challenge, since the challenge may be over before the reward is paid.
void ChallengeManager::NotePrize(int step) const {
  const std::vector<Challenge::Step>& steps = activeChallenge->steps;
  Json rewards = Json::List();
  if (const auto& promised = steps.at(static_cast<std::size_t>(step)).rewards) {
    for (const auto& [item, count] : *promised) rewards.Add(Json::List{item, count.value_or("")});
  }
  const bool isLast = step + 1 == static_cast<int>(steps.size());
  PlayerData::Save(prizeKey, Json(Json::Record{{"rewards", std::move(rewards)}, {"isLast", isLast}}).Write());
}

// Pays the reward for a completed step of the challenge. The caller must store all changes to the preferences at once;
// otherwise the reward could be lost or paid twice if the game is killed in between.
void ChallengeManager::PayReachedStep() {
  const std::string noted = Preferences::GetString(prizeKey);
  PlayerData::Save(reachedKey, 0);
  PlayerData::Save(prizeKey, "");
  log::Guard("The prize of a step", [&] {
    const Json prize = Json::Parse(noted);
    std::vector<Challenge::Item> rewards;
    for (const Json& reward : prize["rewards"].Entries()) {
      rewards.push_back({reward[0].As<std::string>(), reward[1].As<std::string>()});
    }
    UIChallenge::LevelComplete(Rewards::Give(rewards, {"Challenge", "Reward"}));
    if (prize["isLast"].As<bool>()) AchievementManager::CheckAchievement("challenge");
  });
  ProfileUpload::SaveOnline();
}

void ChallengeManager::CheckChallengeProgress() const {
  const int level = challeng_level();
  if (level == 1) {
    Send(ChallengeProgressAction::Start);
  } else if (level == static_cast<int>(activeChallenge->steps.size())) {
    Send(ChallengeProgressAction::Finish);
  } else {
    Send(ChallengeProgressAction::SetStep, level);
  }
}

void ChallengeManager::Send(ChallengeProgressAction action, int step, int cup) const {
  Trades::Make(
      trade,
      Json::Record{
          {"action", static_cast<int>(action)}, {"challenge", activeChallenge->uid}, {"step", step}, {"cup", cup}},
      [](Trades::State, const std::string& word) { log::Info("DoChallengeProgressAction : " + word); });
}

}  // namespace veloria
