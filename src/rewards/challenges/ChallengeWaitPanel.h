#pragma once

#include "rewards/challenges/ChallengeManager.h"

namespace veloria {

class Text;
class Translation;

// The window that a player sees before they take part in a challenge: its description, its rewards, when it begins, and
// its entry fee.
class ChallengeWaitPanel : public Component {
 public:
  Ref<Translation> title;
  Ref<Translation> description;
  Ref<Object> rewards;
  Ref<Translation> timerCaption;
  Ref<Text> challengeStartTimerText;
  Ref<Object> okButton;
  Ref<Object> startButton;
  Ref<Object> payButton;
  Ref<Text> entryFee;

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void ShowPhase();
  Routine CountDown();

  ChallengeManager::Phase shown_ = ChallengeManager::Phase::None;
};

}  // namespace veloria
