#pragma once

#include "challenges/ChallengeManager.h"

namespace veloria {

class Text;
class Translation;

// The window before the challenge: what it is about, what there is to win, when it begins, and what it costs.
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
