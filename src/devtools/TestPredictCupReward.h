#pragma once

#include "engine/Component.h"
#include "engine/ui/InputField.h"

namespace veloria {

// Calculates what predictions would pay, for each order in which the two sides can win their rounds.
class TestPredictCupReward : public Component {
 public:
  Ref<InputField> condition;  // how many rounds a side must win to win the game
  Ref<InputField> predictOnA;
  Ref<InputField> predictOnB;
  Ref<InputField> roomFee;
  Ref<InputField> predictFee;
  Ref<InputField> divide;
  Ref<InputField> roomDivide;
  Ref<Text> result;  // the lines that were logged

  std::vector<int> cupRewardList;  // the rewards for correct predictions, beginning with the lowest

  void SetRewardTest();
  static void Describe(Type& type);
};

}  // namespace veloria
