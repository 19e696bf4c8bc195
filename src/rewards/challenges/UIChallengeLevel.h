#pragma once

#include "engine/Component.h"

namespace veloria {

class Bar;
class Text;
class Translation;

// The card for one step of the challenge: its goal, its reward, and buttons for skipping it or buying more chances in
// the raffle.
class UIChallengeLevel : public Component {
 public:
  // The card and its number on the road look different for future steps, for the present step and for completed steps.
  // There is an object for each of these looks, and only the right one is visible.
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
  // The parts of the card that are only shown for completed and future steps of the challenge.
  Ref<Object> prizes;
  Ref<Object> raffle;
  Ref<Object> raffledCup;
  Ref<Text> multiplierCountText;
  Ref<Object> multiplierChanceButtonObj;
  Ref<Text> multiplierChancePriceText;
  Ref<Object> waitForRaffleObj;

  // Shows the challenge's step with the index `stepIndex` on this card. `level` is the number of steps that the player
  // has completed.
  void InitLevelUI(int stepIndex, int level);
  void UpdateProgress();
  void ShowChances();
  // Draws the road golden as far as the player has come. `reached` is their progress, as a number of steps.
  void ShowRoad(float reached, bool isLast);

  void OnClickSkipStep();
  void OnClickBuyExtraLotteryChance();
  static void Describe(Type& type);

 private:
  void BuyChance(int price);

  int stepIndex_ = 0;
};

}  // namespace veloria
