#pragma once

#include "engine/Component.h"
#include "menu/MenuSign.h"
#include "models/backend/Replies.h"

namespace veloria {

class Button;
class RewardTile;
class ScrollRect;
class Text;
class Translation;

// A step of the ladder with its reward.
class ReferralStepItem : public Component {
 public:
  Ref<Translation> description;
  Ref<Translation> state;
  Ref<Text> number;
  Ref<Object> waitForClaimRewardObj;
  Ref<Object> alreadyClaimedRewardObj;
  Ref<Object> activeObj;
  Ref<Object> levelDone;
  Ref<Object> levelGift;
  Ref<RewardTile> reward;

  void Refresh(int stepIndex, const models::ReferralDataItem& step);
  void OnClickClaimReward();
  static void Describe(Type& type);

 private:
  models::ReferralDataItem step_;
};

// The ladder, from the first friend at its foot upwards, and the button that sends an invitation.
class ReferralPanelUIHelper : public Component {
 public:
  Ref<ScrollRect> scroll;
  Ref<Object> grid;
  Ref<Object> progressbar;  // as long as the part of the ladder that is done
  Ref<Button> refreshButton;

  void Refresh();
  void OnClickRefresh();
  void OnClickSendLink();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

// The sign in the menu that opens the ladder, from the level on from which players may invite.
class ReferralSign : public Component {
 public:
  void Open();
  void Awake() override;
  static void Describe(Type& type);

 private:
  static SignState State();
};

}  // namespace veloria
