/*
 * Shows the present daily offer and lets the player buy it. Awake subscribes to
 * DailyOffer::changed and fills the view once; each later change runs Init again, which either
 * redraws everything or closes the view when no pack is left. The pack itself isn't stored here,
 * so both Init and Buy ask DailyOffer for it.
 */
#include "shop/offers/OfferPack.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/AvatarUtil.h"
#include "shop/ShopScreen.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/DailyOffer.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(OfferPack)

void OfferPack::Describe(Type& type) {
  VELORIA_FIELDS(OfferPack, packName, time, picture, coin, ticket, lucky, avatar, price, realPrice, currency);
  VELORIA_OPERATIONS(OfferPack, Buy);
}

void OfferPack::Awake() {
  DailyOffer::changed.Add(*this, [this] { Init(); });
  DailyOffer::instance->ShowTime(time);
  Init();
}

Object& OfferPack::OpenPage() {
  Object& page = Panels::Page("shop/daily-page");
  UIManager::instance->ShowOver(page);
  return page;
}

void OfferPack::Init() {
  const OfferPackInfo* pack = DailyOffer::instance->Present();
  if (!pack) {
    // Only a view that lies inside the shop has a ShopScreen above it; in a window of its own this
    // finds none.
    if (ShopScreen* shop = GetObject().FindAbove<ShopScreen>()) shop->OnPacksMoving();
    // Closes the window if the daily offer is over. If the window were only hidden, it would appear again later.
    return UIManager::instance->ClosePanel(GetObject());
  }
  packName->Set(pack->name);
  picture->picture = pack->picture;
  for (const auto& [label, count] :
       {std::pair(coin, pack->coin), std::pair(ticket, pack->ticket), std::pair(lucky, pack->lucky)}) {
    label->text = UIManager::SetNut(count);
    // Hides the parent, so that the whole entry disappears when the pack contains none of this
    // currency.
    label->GetObject().Parent()->SetActive(count > 0);
  }
  const int face = DailyOffer::instance->Avatar();
  avatar->GetObject().Parent()->SetActive(face != -1);
  if (face != -1) avatar->picture = AvatarUtil::GetAvatarSpriteById(face);
  price->text = UIManager::SetNut(pack->price);
  realPrice->text = UIManager::SetNut(pack->realPrice);
  // A pack with an avatar range but no avatar at the moment is incomplete, and its normal price
  // stays hidden even if it is higher.
  const bool isComplete = face != -1 || pack->avatarRange.empty();
  realPrice->GetObject().SetActive(isComplete && pack->realPrice > pack->price);
  currency->picture = Picture::Named(pack->isTicketPrice ? "icons/ticket" : "icons/coin");
}

void OfferPack::Buy() {
  // The offer may have ended since it was drawn; then a tap buys nothing.
  if (const OfferPackInfo* pack = DailyOffer::instance->Present()) Checkout::Buy(pack->id, ItemType::DailyOfferPack);
}

}  // namespace veloria
