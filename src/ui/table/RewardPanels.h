#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class Animation;
class Text;

// Cups that a game has brought, shown for a moment over the menu; part of UIManager.
class RewardPanels {
 public:
  Ref<Animation> cupRewardPanel;
  Ref<Text> cupRewardTextPanel;
  Ref<Animation> clanCupRewardPanel;
  Ref<Text> clanCupRewardTextPanel;

  Routine ShowCupReward(std::string cups) { return Show(cupRewardPanel, cupRewardTextPanel, std::move(cups)); }
  Routine ShowClanCupReward(std::string cups) {
    return Show(clanCupRewardPanel, clanCupRewardTextPanel, std::move(cups));
  }

  static void Describe(Type& type);

 private:
  static Routine Show(Ref<Animation> panel, Ref<Text> label, std::string cups);
};

}  // namespace veloria
