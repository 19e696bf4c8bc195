/*
 * Shows a reward by writing the cups into a label and switching the panel's object on until its
 * animation stops. Nothing here starts the animation, so switching the object on must do it, or
 * the wait ends at once.
 */
#include "ui/table/RewardPanels.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"

namespace veloria {

void RewardPanels::Describe(Type& type) {
  type.Field("cupRewardPanel", &RewardPanels::cupRewardPanel);
  type.Field("cupRewardTextPanel", &RewardPanels::cupRewardTextPanel);
  type.Field("clanCupRewardPanel", &RewardPanels::clanCupRewardPanel);
  type.Field("clanCupRewardTextPanel", &RewardPanels::clanCupRewardTextPanel);
}

Routine RewardPanels::Show(Ref<Animation> panel, Ref<Text> label, std::string cups) {
  label->text = std::move(cups);
  panel->GetObject().SetActive(true);
  co_await While([panel] { return panel->IsPlaying(); });
  panel->GetObject().SetActive(false);
}

}  // namespace veloria
