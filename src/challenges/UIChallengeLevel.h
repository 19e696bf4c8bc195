#pragma once

#include "engine/Component.h"

namespace veloria {

class Bar;
class Text;
class Translation;

// One step of the challenge: what it asks for and brings, and what can be bought for it with tickets.
class UIChallengeLevel : public Component {
 public:
  // The three looks of the card and of its number on the road: for steps to come, for the present one, and for steps
  // that are done.
  Ref<Object> waiting, active, done;
  Ref<Object> nodeWaiting, nodeActive, nodeDone;
  Ref<Text> waitingNumber, activeNumber;
  Ref<Text> progress;
  Ref<Object> roadBefore, roadAfter;
  Ref<Object> goldBefore, goldAfter;
  // The parts of the card that are only shown at the present step.
  Ref<Translation> levelDescription;
  Ref<Bar> bar;
  Ref<Text> levelProgressLbl;
  Ref<Object> rewards;
  Ref<Object> skipStepButtonObj;
  Ref<Text> skipStepPriceTxt;
  // The parts of the card that are only shown at steps that are done or still to come.
  Ref<Object> prizes;
  Ref<Object> raffle;
  Ref<Object> raffledCup;
  Ref<Text> multiplierCountText;
  Ref<Object> multiplierChanceButtonObj;
  Ref<Text> multiplierChancePriceText;
  Ref<Object> waitForRaffleObj;

  // Shows a step; `level` steps are done.
  void InitLevelUI(int stepIndex, int level);
  void UpdateProgress();
  void ShowChances();
  // Colours the road golden up to the player's progress, which is given in steps.
  void ShowRoad(float reached, bool isLast);

  void OnClickSkipStep();
  void OnClickBuyExtraLotteryChance();
  static void Describe(Type& type);

 private:
  void BuyChance(int price);

  int stepIndex_ = 0;
};

}  // namespace veloria
