/*
 * Fills a window with the challenge's name, description, entry fee and step rewards, and shows the
 * one button that fits the present phase. OnEnable builds the content, then starts CountDown,
 * which updates the timer and compares the phase with `shown_` every quarter of a second. When
 * they differ, ShowPhase switches caption and buttons.
 */
#include "rewards/challenges/ChallengeWaitPanel.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Translation.h"
#include "player/economy/ServerClock.h"
#include "rewards/RewardTile.h"
#include "rewards/Rewards.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ChallengeWaitPanel)

using Phase = ChallengeManager::Phase;

void ChallengeWaitPanel::Describe(Type& type) {
  VELORIA_FIELDS(ChallengeWaitPanel, title, description, rewards, timerCaption, challengeStartTimerText, okButton,
                 startButton, payButton, entryFee);
}

void ChallengeWaitPanel::Awake() {
  ChallengeManager::changed.Add(*this, [this] {
    // Closes the window if its challenge was cancelled. Otherwise a hidden window could come back later.
    if (!ChallengeManager::instance->activeChallenge) UIManager::instance->ClosePanel(GetObject());
  });
}

// Needs an active challenge, since value() throws without one. The reward tiles are rebuilt on
// each opening, so the old ones are removed first.
void ChallengeWaitPanel::OnEnable() {
  const Challenge& challenge = ChallengeManager::instance->activeChallenge.value();
  title->Set(Words::Split(challenge.name));
  description->Set(Words::Split(challenge.description));
  entryFee->text = FormatInteger(ChallengeManager::instance->EntryFee());
  rewards->DestroyChildren();
  std::vector<Object*> shown;
  for (const Challenge::Step& step : challenge.steps) {
    const std::vector<GiftPanelReward> brings = Rewards::Read(step.rewards);
    // Steps without rewards get no tile, so the check for three below counts tiles, not steps.
    if (brings.empty()) continue;
    shown.push_back(&Instantiate("main/step-rewards", rewards.Get()));
    ShowRewards(shown.back()->Get("content"), brings, "main/reward-small");
  }
  // If there are three rewards, the highest one is put in the middle.
  if (shown.size() == 3) shown[2]->SetSiblingIndex(shown[1]->SiblingIndex());
  // Sets `shown_` before CountDown first compares against it.
  ShowPhase();
  StartRoutine(CountDown());
}

void ChallengeWaitPanel::ShowPhase() {
  const Phase phase = shown_ = ChallengeManager::instance->GetPhase();
  if (phase == Phase::NotBegun) {
    timerCaption->Set({.fa = "چالش هنوز شروع نشده است", .en = "The challenge has not begun yet"});
  } else {
    timerCaption->Set({.fa = "تا پایان چالش", .en = "The challenge ends in"});
  }
  // Covers the phases in which the player can neither pay nor start, such as NotBegun, TooOld or
  // Raffle.
  okButton->SetActive(phase != Phase::Unpaid && phase != Phase::Running);
  startButton->SetActive(phase == Phase::Running);
  payButton->SetActive(phase == Phase::Unpaid);
}

Routine ChallengeWaitPanel::CountDown() {
  const ChallengeManager& manager = *ChallengeManager::instance;
  // The challenge can be reset or replaced during the wait, so each pass checks it again and takes
  // a new reference to it.
  while (manager.activeChallenge) {
    const Phase phase = manager.GetPhase();
    const Challenge& challenge = *manager.activeChallenge;
    // Before the start the timer runs towards start_date. Once that has passed, GetPhase returns
    // another phase, and the same loop goes on towards end_date.
    const int next = phase == Phase::NotBegun ? challenge.start_date : challenge.end_date;
    challengeStartTimerText->text = GetTimeInString(ServerClock::SecondsUntil(next));
    if (phase != shown_) ShowPhase();
    co_await Seconds(0.25f);
  }
}

}  // namespace veloria
