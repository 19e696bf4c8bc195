#pragma once

#include <vector>

#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

class ChallengePage;

// The challenge's button in the menu, and what it opens: the window before the beginning, the steps, or the raffle.
class UIChallenge : public Component {
 public:
  static inline Ref<UIChallenge> instance;

  void Open();
  void OpenRaffle();
  // Asks, and takes the entry fee.
  void PayChallengeEntryFee();
  // Shows a step that has just been paid, with what it brought.
  Routine LevelComplete(std::vector<GiftPanelReward> given);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowButton();
  void OpenPage();
  void OpenWaitPanel();

  Ref<ChallengePage> page_;
  Ref<Object> waitPanel_;
};

}  // namespace veloria
