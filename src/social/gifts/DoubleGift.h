#pragma once

#include <string>

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

// The key below the result of a game that was won at home: more coins for a film.
class DoubleGift : public Component {
 public:
  void DoubleGiftReward();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Say(const Words& words, bool isOffer);

  int fee_ = 0;
  int reward_ = 0;
};

}  // namespace veloria
