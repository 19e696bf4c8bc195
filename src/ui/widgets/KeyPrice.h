#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;

// Shows a price on a button: an amount and its currency. A price of 0 is hidden.
class KeyPrice : public Component {
 public:
  Ref<Image> currency;
  Ref<Text> amount;

  void Show(int price, bool isInCoins);
  static void Describe(Type& type);
};

}  // namespace veloria
