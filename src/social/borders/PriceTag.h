#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// Shows a price in one currency. If there is a discount, the lower price stands over the old one, with the difference
// in per cent.
class PriceTag : public Component {
 public:
  Ref<Text> currentPriceText;
  Ref<Text> realPriceText;  // the discount in per cent
  Ref<Text> discountText;   // the old price, before the discount
  Ref<Object> discountObj;

  // `discount` is the lower price; 0, or a price that isn't lower, means that there is no discount.
  void Show(int price, int discount);
  static void Describe(Type& type);
};

}  // namespace veloria
