#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;

// The price on a button. The price is hidden if it is 0.
class KeyPrice : public Component {
 public:
  Ref<Image> currency;
  Ref<Text> amount;

  void Show(int price, bool isInCoins);
  static void Describe(Type& type);
};

}  // namespace veloria
