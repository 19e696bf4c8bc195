#pragma once

#include "engine/Component.h"
#include "models/backend/Replies.h"
#include "ui/menu/MenuSign.h"

namespace veloria {

class Button;
class RewardTile;
class ScrollRect;
class Text;
class Translation;

// A reward for a certain number of invited friends.
class ReferralStepItem : public Component {
 public:
  Ref<Translation> description;
  Ref<Translation> state;
  Ref<Text> number;
  Ref<Object> waitForClaimRewardObj;
  Ref<Object> alreadyClaimedRewardObj;
  Ref<Object> activeObject;
  Ref<Object> levelDone;
  Ref<Object> levelGift;
  Ref<RewardTile> reward;

  void Refresh(int stepIndex, const models::ReferralDataItem& step);
  void OnClickClaimReward();
  static void Describe(Type& type);

 private:
  models::ReferralDataItem step_;
};

// The panel that shows the rewards for inviting friends, the first one at the bottom. It also has the button that sends
// an invitation.
class ReferralPanelUIHelper : public Component {
 public:
  Ref<ScrollRect> scroll;
  Ref<Object> grid;
  Ref<Object> progressbar;  // the bar that shows how many of the rewards for inviting friends the player has earned
  Ref<Button> refreshButton;

  void Refresh();
  void OnClickRefresh();
  void OnClickSendLink();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

// The button in the menu that opens the rewards for invited friends. It is shown from the level on from which players
// may invite.
class ReferralSign : public Component {
 public:
  void Open();
  void Awake() override;
  static void Describe(Type& type);

 private:
  static SignState State();
};

}  // namespace veloria
