#pragma once

#include <string>

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

// The button that is shown when the player has won an offline game. It plays an advert, and gives the player additional
// coins for it.
class DoubleGift : public Component {
 public:
  void DoubleGiftReward();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowWords(const Words& words, bool isOffer);

  int fee_ = 0;
  int reward_ = 0;
};

}  // namespace veloria
