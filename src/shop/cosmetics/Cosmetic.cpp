/*
 * Turns the catalogue entries for avatars, cards and dice into one common form, and holds the
 * table that says how the shop treats each kind. Items() builds new copies from the catalogues on
 * each call, and Find and IsOwned search such a list, so what they return is a snapshot that
 * doesn't change when the player gets the item later. Grant and Select work on the shared ShopInfo
 * instead, and save it afterwards.
 */
#include "shop/cosmetics/Cosmetic.h"

#include "base/FindBy.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

namespace {

constexpr int tickets = 1;  // the value of `paymentType` for dice that players buy with tickets
// The value of `paymentType` for dice that players get for watching adverts.
constexpr int videos = 4;

// Falls back to the single `sprite` if there are no front sprites, so that `sprites` has at least
// one picture here: the counter takes the last one for its questions. An Uno deck priced in
// tickets gets `video` = false even if the catalogue sets it, because that kind has `asksFirst`;
// an avatar priced in tickets keeps it.
Cosmetic View(ShopItemType kind, const CosmeticInfo& info) {
  Cosmetic shown{info, kind, info.frontSprites.empty() ? std::vector{info.sprite} : info.frontSprites};
  // Some avatars and cards can be had for watching adverts instead of paying. For some decks this is only possible if
  // their price is in coins.
  shown.video = info.video && !info.vip && (!info.ticketFee || !CosmeticKind::Of(kind).asksFirst);
  return shown;
}

// Dice carry no ownership of their own, so it is looked up in ShopInfo. `selected` also requires
// ownership, so a selected id that isn't among the purchased ones doesn't count.
Cosmetic View(ShopItemType kind, const Object3dProductData& dice) {
  const ShopInfo& own = *ShopInfo::instance;
  const bool isOwned = std::ranges::count(own.purchaseDicesIds, dice.id) > 0;
  const CosmeticTerms terms{.id = dice.id,
                            .type = dice.rarity,
                            .price = dice.price,
                            .bought = isOwned,
                            .selected = isOwned && own.selectedDiceId == dice.id,
                            .vip = dice.vip,
                            .video = dice.paymentType == videos && !dice.vip,
                            .newItem = dice.newItem,
                            .ticketFee = dice.paymentType == tickets,
                            .unique = dice.unique};
  return {terms, kind, dice.sprites};
}

}  // namespace

// The table is built at the first call and then stays in place until the program ends. Callbacks
// that run much later rely on this, since they keep references to its entries.
const std::vector<CosmeticKind>& CosmeticKind::All() {
  using enum ShopItemType;
  const auto toBuy = [](const std::string& thing) {
    return Words{.fa = "آیا از خرید این " + thing + " مطمئن هستید؟", .en = "Are you sure you want to buy this?"};
  };
  // The order matters: CosmeticShelves::Init goes through the kinds in this order, and the first
  // one besides avatars that brings items for adverts keeps out those after it. A kind without
  // `freeType` is never asked for such items.
  static const std::vector<CosmeticKind> kinds = {
      {.itemType = Avatar,
       .freeType = FreeShopPackageType::Avatar,
       .freeStep = "avatars",
       .drawn = 3,
       .sink = "Avatar_",
       .deed = "avatar",
       .placement = "buy_avatar",
       .title = {.fa = "آواتار", .en = "Avatar"},
       .question = toBuy("آواتار")},
      {.itemType = BackCard,
       .cards = CardSet::Back,
       .freeType = FreeShopPackageType::BackCard,
       .freeStep = "back_card",
       .sink = "BackCard_",
       .deed = "back_card",
       .title = {.fa = "پشت کارت", .en = "Card back"},
       .question = toBuy("پشت کارت")},
      {.itemType = HokmFrontCard,
       .cards = CardSet::Hokm,
       .freeType = FreeShopPackageType::FrontCard,
       .freeStep = "front_card",
       .sink = "FrontCard_",
       .deed = "front_card",
       .title = {.fa = "کارت حکم", .en = "Hokm cards"},
       .question = toBuy("کارت")},
      {.itemType = UnoFrontCard,
       .cards = CardSet::Uno,
       .sink = "UnoCard_",
       .deed = "uno_card",
       .title = {.fa = "کارت اونو", .en = "Uno cards"},
       .question = toBuy("کارت"),
       .asksFirst = true},
      {.itemType = FourStonesFrontCard,
       .cards = CardSet::FourStones,
       .sink = "FourStonesCard_",
       .deed = "four_stones_card",
       .title = {.fa = "کارت چهار سنگ", .en = "Four Stones cards"},
       .question = toBuy("کارت"),
       .asksFirst = true},
      {.itemType = ShelemFrontCard,
       .cards = CardSet::Shelem,
       .sink = "ShelemCard_",
       .title = {.fa = "کارت شلم", .en = "Shelem cards"},
       .question = toBuy("کارت"),
       .asksFirst = true},
      {.itemType = Dice,
       .freeType = FreeShopPackageType::Dice,
       .freeStep = "dice",
       .drawn = 3,
       .sink = "Dice_",
       .deed = "buy_dice",
       .placement = "buy_dice",
       .title = {.fa = "تاس", .en = "Die"},
       .question = toBuy("تاس")},
  };
  return kinds;
}

// The type must be one of those in All(), so ShopItemType::None isn't allowed: the result of the
// search is dereferenced at once.
const CosmeticKind& CosmeticKind::Of(ShopItemType itemType) {
  return *FindBy(All(), &CosmeticKind::itemType, itemType);
}

std::vector<Cosmetic> CosmeticKind::Items() const {
  std::vector<Cosmetic> items;
  // The catalogues hold different types for dice and for the rest, so this lambda is generic and
  // the compiler picks the matching View.
  const auto add = [&](const auto& infos) {
    for (const auto& info : infos) items.push_back(View(itemType, info));
  };
  if (cards) {
    add(Catalogues::Get().Cards(*cards));
  } else if (itemType == ShopItemType::Dice) {
    add(Catalogues::Get().DicesData);
  } else {
    // Whatever has no card set and isn't dice is taken for an avatar, here as well as in Grant and
    // Select. A new kind without cards needs its own branch in all three.
    add(Catalogues::Get().avatars);
  }
  return items;
}

std::optional<Cosmetic> CosmeticKind::Find(int id) const {
  const std::vector<Cosmetic> items = Items();
  const Cosmetic* item = FindBy(items, &Cosmetic::id, id);
  // Returns a copy, because `items` is gone when the function ends.
  return item ? std::optional(*item) : std::nullopt;
}

bool CosmeticKind::IsOwned(int id) const {
  const auto item = Find(id);
  // An id that isn't in the catalogue counts as not owned.
  return item && item->bought;
}

void CosmeticKind::Grant(int id) const {
  ShopInfo& own = *ShopInfo::instance;
  if (cards) {
    own.GrantCard(*cards, id);
  } else if (itemType == ShopItemType::Dice) {
    own.GrantDice(id);
  } else {
    own.GrantAvatar(id);
  }
  // Saving comes last, so that it includes the change just made.
  own.SaveShopData();
}

// Doesn't check that the player owns the item; the caller has to do so, as CosmeticCounter::Choose
// does.
void CosmeticKind::Select(int id) const {
  ShopInfo& own = *ShopInfo::instance;
  if (cards) {
    own.SelectCard(*cards, id);
  } else if (itemType == ShopItemType::Dice) {
    own.SelectDice(id);
  } else {
    own.SelectAvatar(id);
  }
  own.SaveShopData();
}

}  // namespace veloria
