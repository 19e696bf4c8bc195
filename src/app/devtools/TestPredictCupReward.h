#pragma once

#include "engine/Component.h"
#include "engine/ui/InputField.h"

namespace veloria {

// A developers' tool that calculates how much players win if they predict a game's winner correctly, for each possible
// score of the two sides.
class TestPredictCupReward : public Component {
 public:
  Ref<InputField> condition;  // the field for the number of rounds that a side must win to win the game
  Ref<InputField> predictOnA;
  Ref<InputField> predictOnB;
  Ref<InputField> roomFee;
  Ref<InputField> predictFee;
  Ref<InputField> divide;
  Ref<InputField> roomDivide;
  Ref<Text> result;  // shows the lowest and the highest reward for predicting a game's winner correctly

  std::vector<int> cupRewardList;  // the rewards for predicting a game's winner correctly, beginning with the lowest

  void SetRewardTest();
  static void Describe(Type& type);
};

}  // namespace veloria
