#pragma once

#include <string>

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

// The button below the result of an offline game that the player has won: it gives more coins for watching an advert.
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
