/*
 * Fills one tile of the shop with a border's data from ShopInfo and passes taps on to ShopDoor.
 * Init has to come first, because it stores the index that SetItemCount and Choose use; it ends by
 * calling Set, which calls SetItemCount. The visible parts also serve as state: SelectItem looks
 * at the coin price, and Choose at the sold-out sign.
 */
#include "shop/borders/LegendaryBorderItem.h"

#include "base/FindBy.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/cosmetics/ShopInfo.h"
#include "shop/borders/PriceTag.h"
#include "ui/doors/ShopDoor.h"
#include "ui/widgets/TournamentBadgeHelper.h"

namespace veloria {

VELORIA_COMPONENT(LegendaryBorderItem)

namespace {

const BorderInfo* InfoOf(int index) { return FindBy(ShopInfo::instance->borderInfos, &BorderInfo::index, index); }

void ShowNumber(const Ref<Translation>& label, const char* beforeFa, const char* afterFa, int number,
                const char* beforeEn, const char* afterEn) {
  const std::string text = std::to_string(number);
  label->Set({.fa = beforeFa + text + afterFa, .en = beforeEn + text + afterEn});
}

}  // namespace

void LegendaryBorderItem::Describe(Type& type) {
  VELORIA_FIELDS(LegendaryBorderItem, border, face, ticket, coin, selected, bought, newItemObj, extras, vip, vipText,
                 verification, verificationTimeText, points, itemCount, itemCountText, buy, soldOut);
  VELORIA_OPERATIONS(LegendaryBorderItem, SelectItemWithTicket, SelectItemWithCoin, SelectItem);
}

void LegendaryBorderItem::Init(int index) {
  borderIndex = index;
  const BorderInfo* info = InfoOf(index);
  // If the index is unknown, the border's picture is hidden, and the other parts stay as they
  // were.
  border->GetObject().SetActive(info != nullptr);
  if (!info) return;
  border->picture = BorderUtil::GetLegendaryBorderSprite(index);
  face->picture = AvatarUtil::GetSelectedAvatar();

  verification->SetActive(info->verificationTime > 0);
  // Depends on the line before. A border that brings both VIP days and verification shows just the
  // verification.
  vip->SetActive(info->vipBonus > 0 && !verification->IsActive());
  ShowNumber(vipText, "", " روز", info->vipBonus, "", " days");
  ShowNumber(verificationTimeText, "", " روز", info->verificationTime, "", " days");
  points->Init(TournamentBadgeType::LegendaryBorder, info->tournamentPointAmount);
  newItemObj->SetActive(info->newItem);

  // If the player already owns the border, it is no longer for sale, and no discount is shown.
  const bool isForSale = !info->bought && !info->selected;
  ticket->GetObject().SetActive(info->buyType != BorderBuyType::Coin);
  coin->GetObject().SetActive(info->buyType != BorderBuyType::Ticket);
  // A discount of 0 makes the PriceTag show the plain price.
  ticket->Show(info->price, isForSale ? info->discount : 0);
  coin->Show(info->coinPrice, isForSale ? info->coinDiscount : 0);
  Set(info->selected, info->bought && !info->selected);
}

void LegendaryBorderItem::Set(bool isSelected, bool isBought) {
  selected->SetActive(isSelected);
  bought->SetActive(isBought);
  SetItemCount();
}

void LegendaryBorderItem::SetItemCount() {
  const BorderInfo* info = InfoOf(borderIndex);
  if (!info) return;
  const int left = info->itemCount;
  // The number appears only when copies are getting scarce. With a `minCap` of 10, it is shown for
  // 1 to 10 copies, but not for 11 or 0.
  itemCount->SetActive(left >= 1 && left <= info->minCap && !info->bought && !info->selected);
  ShowNumber(itemCountText, "فقط ", "", left, "Only ", "");
  buy->SetActive(left > 0);
  soldOut->SetActive(left < 1);
  // Hides the whole group if none of its children is active. This must come after the extras are
  // switched on or off, as it does in Init.
  extras->SetActive(std::ranges::any_of(extras->Children(), &Object::IsActive));
}

// A tap on the tile itself chooses coins if the coin price is visible, otherwise tickets.
void LegendaryBorderItem::SelectItem() { Choose(!coin->GetObject().IsActive()); }

void LegendaryBorderItem::Choose(bool isTicket) {
  if (!soldOut->IsActive() && ShopDoor::instance) ShopDoor::instance->ChooseBorder(borderIndex, isTicket);
}

}  // namespace veloria
