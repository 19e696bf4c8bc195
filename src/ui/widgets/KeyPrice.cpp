/*
 * Sets the picture and the amount in each call, even for a price that hides the object, so nothing
 * remains from an earlier price.
 */
#include "ui/widgets/KeyPrice.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(KeyPrice)

void KeyPrice::Describe(Type& type) { VELORIA_FIELDS(KeyPrice, currency, amount); }

void KeyPrice::Show(int price, bool isInCoins) {
  GetObject().SetActive(price > 0);
  currency->picture = Picture::Named(isInCoins ? "icons/coin" : "icons/ticket");
  amount->text = FormatInteger(price);
}

}  // namespace veloria
