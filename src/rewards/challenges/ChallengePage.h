#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class ScrollRect;
class Text;
class Translation;
class UIChallengeLevel;

// The page that shows the steps of the challenge along a road, with the last step at the top. The road is golden as far
// as the player has come.
class ChallengePage : public Component {
 public:
  Ref<Translation> title;
  Ref<Text> untilEnd;
  Ref<Object> lotteryButtonObj;
  Ref<ScrollRect> scroll;
  Ref<Object> grid;

  // Animates the golden part of the road until it reaches the player's present step.
  Routine UpdateProgressbar();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void Build();
  void ShowSteps();
  void ShowRoad(float reached);
  void ShowCounts();
  Routine SetChallengeEndTimer();

  std::string built_;  // the id of the challenge that the page shows
  std::vector<Ref<UIChallengeLevel>> challengeSteps_;
  int shown_ = 0;  // how many steps of the challenge the page shows as completed
};

}  // namespace veloria
