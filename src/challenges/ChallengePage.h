#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class ScrollRect;
class Text;
class Translation;
class UIChallengeLevel;

// The steps of the challenge, the last one at the top, along a road that shows how far the player has come.
class ChallengePage : public Component {
 public:
  Ref<Translation> title;
  Ref<Text> untilEnd;
  Ref<Object> lotteryButtonObj;
  Ref<ScrollRect> scroll;
  Ref<Object> grid;

  // Lets the golden part of the road grow to the present step.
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

  std::string built_;  // identifies the challenge whose steps the page shows
  std::vector<Ref<UIChallengeLevel>> challengeSteps_;
  int shown_ = 0;  // how many steps the page shows as done
};

}  // namespace veloria
