#include "shop/offers/UIShopPack.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Translation.h"
#include "shop/ShopManager.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/OfferThing.h"
#include "shop/offers/SpecialOffer.h"
#include "ui/UIManager.h"
#include "ui/widgets/TournamentBadgeHelper.h"

namespace veloria {

VELORIA_COMPONENT(UIShopPack)

void UIShopPack::Describe(Type& type) {
  VELORIA_FIELDS(UIShopPack, title, description, count, countLb, timer, whichOneText, things, amounts, points, sale,
                 discount, cost, realPrice, currency);
  VELORIA_OPERATIONS(UIShopPack, Buy, Choose);
}

void UIShopPack::Awake() {
  SpecialOffer::changed.Add(*this, [this] {
    if (IsShown() && !SpecialOffer::instance->IsOnSale()) UIManager::instance->ClosePanel(GetObject());
  });
}

void UIShopPack::Open() {
  instance = Panels::Page<UIShopPack>("shop/offer");
  UIManager::instance->ShowOver(instance->GetObject());
  instance->Init();
}

void UIShopPack::Init() {
  const SpecialOffer& offer = *SpecialOffer::instance;
  const SpecialPack& pack = offer.offerPack;
  SpecialOffer::instance->ShowTime(timer);
  title->Set(pack.ShownTitle());
  description->Set(pack.ShownDescription());
  constexpr int few = 10;
  count->SetActive(offer.offerCount < few);
  countLb->text = std::to_string(offer.offerCount);

  cost->text = UIManager::SetNut(static_cast<int>(pack.packCost));
  realPrice->text = UIManager::SetNut(static_cast<int>(pack.realPrice));
  // Shows what the offer's contents would cost one by one, and how much cheaper the offer is. Both are hidden if the
  // player already owns a part of it.
  const bool isCheaper = pack.discount > 0 && offer.OwnedPart() == SpecialOffer::Owned::None;
  realPrice->GetObject().SetActive(isCheaper);
  sale->SetActive(isCheaper);
  discount->text = "%" + std::to_string(pack.discount);
  currency->picture = Picture::Named(offer.isTicketPrice ? "icons/ticket" : "icons/coin");

  points->Init(TournamentBadgeType::VelorOffer, pack.tournamentPointAmount);

  amounts->Get("content").DestroyChildren();
  const std::vector<GiftPanelReward> all = pack.Amounts();
  for (const GiftPanelReward& amount : all) {
    const char* const look = amount.giftRewardType == GiftRewardType::vip ? "shop/offer-days"
                             : all.size() > 3                             ? "shop/offer-amount-narrow"
                                                                          : "shop/offer-amount";
    Instantiate(look, &amounts->Get("content")).Get<OfferThing>().Init(amount);
  }
  ShowThings();
}

void UIShopPack::ShowThings() {
  const SpecialOffer& offer = *SpecialOffer::instance;
  const SpecialPack& pack = offer.offerPack;
  const bool isChoice = pack.IsChoice(offer.velorOfferVersion);
  whichOneText->SetActive(isChoice);
  things->DestroyChildren();
  const std::vector<GiftPanelReward> all = pack.Things(offer.velorOfferVersion);
  std::vector<OfferThing*> shown;
  for (std::size_t i = 0; i < all.size(); ++i) {
    shown.push_back(&Instantiate("shop/offer-thing", things.Get()).Get<OfferThing>());
  }
  // The layout must be calculated before the pictures are set, because the border of an avatar depends on its size.
  LayoutNow(*things);
  for (std::size_t i = 0; i < all.size(); ++i) {
    OfferThing& thing = *shown[i];
    thing.Init(all[i]);
    // In some special offers the player gets only one of the first two items, and chooses it here.
    if (isChoice && i < 2) thing.SetChoice(static_cast<int>(i), offer.Selected() == static_cast<int>(i));
  }
}

void UIShopPack::Choose(int index) {
  SpecialOffer::instance->SelectAvatar(index);
  ShowThings();
}

void UIShopPack::Buy() { Checkout::Buy(SpecialOffer::instance->offerID, ItemType::VelorOffer); }

}  // namespace veloria
