#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// Shows a price in coins or tickets. During a sale it also shows the old price and the discount in percent.
class PriceTag : public Component {
 public:
  Ref<Text> currentPriceText;
  Ref<Text> realPriceText;  // the label with the discount, such as "20 %"
  Ref<Text> discountText;   // the label with the old price, before the discount
  Ref<Object> discountObj;

  // `discount` is the lower price during a sale. If it is 0 or not lower than `price`, there is no discount.
  void Show(int price, int discount);
  static void Describe(Type& type);
};

}  // namespace veloria
