/*
 * Fills a box tile from a pack's data, hides what the box can't give this player, and passes a tap
 * on to `Checkout` with the id kept from `Init`.
 */
#include "shop/offers/UiShopOfferPack.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "shop/checkout/Checkout.h"
#include "shop/cosmetics/CosmeticCounter.h"
#include "ui/widgets/KeyPrice.h"

namespace veloria {

VELORIA_COMPONENT(UiShopOfferPack)

void UiShopOfferPack::Describe(Type& type) {
  VELORIA_FIELDS(UiShopOfferPack, packName, picture, coin, vip, lucky, avatar, backCard, key);
  VELORIA_OPERATIONS(UiShopOfferPack, Buy);
}

void UiShopOfferPack::Init(const ShopOfferPackInfo& pack) {
  id_ = pack.id;
  GetObject().name = pack.id;
  packName->Set(pack.name);
  picture->picture = pack.picture;
  // A player who has no avatar left to get in this range sees 0 here, whatever the box promises.
  // `GiveBox` likewise leaves out a cosmetic if none can be picked.
  const int avatars = CosmeticCounter::AvatarsLeft(pack.avatarRange).empty() ? 0 : pack.avatar;
  const int backs = CosmeticCounter::BacksLeft("").empty() ? 0 : pack.backCard;
  for (const auto& [label, count] : {std::pair(coin, pack.coin), std::pair(vip, pack.vip), std::pair(lucky, pack.lucky),
                                     std::pair(avatar, avatars), std::pair(backCard, backs)}) {
    label->text = FormatInteger(count);
    // The label's parent is switched, so everything under it disappears together with a count of
    // 0.
    label->GetObject().Parent()->SetActive(count > 0);
  }
  key->Show(pack.price, !pack.isTicketPrice);
  GetObject().SetActive(pack.price > 0);
}

void UiShopOfferPack::Buy() { Checkout::Buy(id_, ItemType::OfferPack); }

}  // namespace veloria
