/*
 * Writes a price into its labels, with the old price and the percentage if the reduction comes to
 * at least one percent.
 */
#include "shop/borders/PriceTag.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(PriceTag)

void PriceTag::Describe(Type& type) {
  VELORIA_FIELDS(PriceTag, currentPriceText, realPriceText, discountText, discountObj);
}

void PriceTag::Show(int price, int discount) {
  const bool isLower = discount >= 1 && discount < price;
  // The product may not fit into 32 bits. Fractions are dropped: for 1000 and 995 the result is 0,
  // and 995 appears alone.
  const int percent = isLower ? static_cast<int>((static_cast<std::int64_t>(price) - discount) * 100 / price) : 0;
  discountObj->SetActive(percent > 0);
  discountText->GetObject().SetActive(percent > 0);
  currentPriceText->text = FormatInteger(isLower ? discount : price);
  if (percent == 0) return;
  realPriceText->text = std::to_string(percent) + " %";
  discountText->text = FormatInteger(price);
}

}  // namespace veloria
