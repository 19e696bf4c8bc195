#include "rewards/challenges/ChallengePage.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "player/economy/ServerClock.h"
#include "rewards/challenges/ChallengeManager.h"
#include "rewards/challenges/UIChallengeLevel.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ChallengePage)

void ChallengePage::Describe(Type& type) {
  VELORIA_FIELDS(ChallengePage, title, untilEnd, lotteryButtonObj, scroll, grid);
}

void ChallengePage::Awake() {
  ChallengeManager::changed.Add(*this, [this] { ShowCounts(); });
}

// Creates the cards for the steps of the challenge, unless the page already shows this challenge.
void ChallengePage::Build() {
  const Challenge& challenge = ChallengeManager::instance->activeChallenge.value();
  if (std::exchange(built_, challenge.uid) == challenge.uid) return;
  title->Set(Words::Split(challenge.name));
  lotteryButtonObj->SetActive(ChallengeManager::instance->IsLotteryChallenge());
  grid->DestroyChildren();
  challengeSteps_.clear();
  for (std::size_t i = 0; i < challenge.steps.size(); ++i) {
    Object& card = Instantiate("main/challenge-step", grid.Get());
    card.MoveFirst();
    challengeSteps_.emplace_back(card.Get<UIChallengeLevel>());
  }
}

void ChallengePage::OnEnable() {
  Build();
  shown_ = ChallengeManager::challeng_level();
  ShowSteps();
  StartRoutine(SetChallengeEndTimer());
  StartRoutine([this]() -> Routine {
    co_await EndOfFrame();  // the length of the list of steps is known only after the layout at the end of the frame
    const auto last = static_cast<float>(std::max<std::size_t>(challengeSteps_.size(), 2) - 1);
    scroll->SetVerticalNormalizedPosition(std::min(static_cast<float>(shown_) / last, 1.0f));
  });
}

void ChallengePage::ShowSteps() {
  for (std::size_t i = 0; i < challengeSteps_.size(); ++i) {
    challengeSteps_[i]->InitLevelUI(static_cast<int>(i), shown_);
  }
  ShowRoad(static_cast<float>(shown_));
}

void ChallengePage::ShowRoad(float reached) {
  for (std::size_t i = 0; i < challengeSteps_.size(); ++i) {
    challengeSteps_[i]->ShowRoad(reached, i + 1 == challengeSteps_.size());
  }
}

void ChallengePage::ShowCounts() {
  const auto& active = ChallengeManager::instance->activeChallenge;
  // Closes the page if the challenge that it shows is over or was replaced by another one. Otherwise a hidden page
  // could come back with old steps.
  if (!active || active->uid != built_) return UIManager::instance->ClosePanel(GetObject());
  if (!IsShown()) return;
  for (const Ref<UIChallengeLevel>& step : challengeSteps_) step->UpdateProgress();
}

Routine ChallengePage::UpdateProgressbar() {
  constexpr float duration = 1.2f;
  const int level = ChallengeManager::challeng_level();
  const auto begin = static_cast<float>(level - 1);
  for (float time = 0; time < duration; time += Time::DeltaTime()) {
    ShowRoad(begin + time / duration);
    co_await NextFrame();
  }
  if (!IsShown()) co_return;
  shown_ = level;
  ShowSteps();
}

Routine ChallengePage::SetChallengeEndTimer() {
  const int end = ChallengeManager::instance->activeChallenge.value().end_date;
  while (true) {
    const std::int64_t left = ServerClock::SecondsUntil(end);
    untilEnd->text = GetTimeInString(left);
    if (left == 0) break;
    co_await Seconds(0.25f);
  }
  ChallengeManager::changed.Invoke();
  UIManager::instance->ClosePanel(GetObject());
}

}  // namespace veloria
