#pragma once

#include "engine/Component.h"
#include "engine/ui/InputField.h"

namespace veloria {

// What guesses on the outcome of a table would pay, in each order in which the two sides may win their rounds.
class TestPredictCupReward : public Component {
 public:
  Ref<InputField> condition;  // rounds to win
  Ref<InputField> predictOnA;
  Ref<InputField> predictOnB;
  Ref<InputField> roomFee;
  Ref<InputField> predictFee;
  Ref<InputField> divide;
  Ref<InputField> roomDivide;
  Ref<Text> result;  // what was logged

  std::vector<int> cupRewardList;  // the least first

  void SetRewardTest();
  static void Describe(Type& type);
};

}  // namespace veloria
