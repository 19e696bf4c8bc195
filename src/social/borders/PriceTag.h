#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// Shows what something costs in one currency. A lower price stands over the old one, with the difference in per cent.
class PriceTag : public Component {
 public:
  Ref<Text> currentPriceText;
  Ref<Text> realPriceText;  // the difference in per cent
  Ref<Text> discountText;   // the old price
  Ref<Object> discountObj;

  // `discount` is the lower price; 0, or a price that isn't lower, means that there is none.
  void Show(int price, int discount);
  static void Describe(Type& type);
};

}  // namespace veloria
