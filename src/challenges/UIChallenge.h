#pragma once

#include <vector>

#include "engine/Component.h"
#include "rewards/UnseenRewards.h"

namespace veloria {

class ChallengePage;

// The challenge's button in the menu, and the window that it opens: the one before the beginning, the steps, or the
// raffle.
class UIChallenge : public Component {
 public:
  static inline Ref<UIChallenge> instance;

  void Open();
  void OpenRaffle();
  // Takes the entry fee of the challenge, if the player agrees.
  void PayChallengeEntryFee();
  // Shows a step that has just been paid, with what it has brought, as soon as the player can read that.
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
  bool isShowing_ = false;  // whether a step is being shown
};

}  // namespace veloria
