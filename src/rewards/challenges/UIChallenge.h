#pragma once

#include <vector>

#include "engine/Component.h"
#include "rewards/UnseenRewards.h"

namespace veloria {

class ChallengePage;

// The menu's button for the challenge. Depending on the time it opens a window with a description of the challenge, the
// page with its steps, or the raffle.
class UIChallenge : public Component {
 public:
  static inline Ref<UIChallenge> instance;

  void Open();
  void OpenRaffle();
  // Takes the entry fee of the challenge, if the player agrees.
  void PayChallengeEntryFee();
  // Shows the player the reward for a completed step of the challenge, as soon as they are in the menu or on the
  // challenge's page.
  static void LevelComplete(const std::vector<GiftPanelReward>& given);

  void Awake() override;
  static void Describe(Type& type);

 private:
  static const UnseenRewards unseen_;
  bool IsReadable(const WindowTurn& turn) const;
  Routine ShowReward(std::vector<GiftPanelReward> given, Words title);
  void ShowButton();
  void OpenPage();
  void OpenWaitPanel();

  Ref<ChallengePage> page_;
  Ref<Object> waitPanel_;
  bool isShowing_ = false;  // whether the reward for a step of the challenge is on the screen
};

}  // namespace veloria
