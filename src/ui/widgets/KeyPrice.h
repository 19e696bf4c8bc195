#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;

// On a key: what it costs. What is free names no price.
class KeyPrice : public Component {
 public:
  Ref<Image> currency;
  Ref<Text> amount;

  void Show(int price, bool isInCoins);
  static void Describe(Type& type);
};

}  // namespace veloria
