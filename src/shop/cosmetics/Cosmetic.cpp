#include "shop/cosmetics/Cosmetic.h"

#include "base/FindBy.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

namespace {

constexpr int tickets = 1;  // kinds of payment for dice
constexpr int videos = 4;

std::vector<CardInfo>& CardsOf(CardSet set) {
  Catalogues& all = Catalogues::Get();
  switch (set) {
    case CardSet::Back:
      return all.cardInfo;
    case CardSet::Hokm:
      return all.frontCardInfo;
    case CardSet::Uno:
      return all.unoCardInfo;
    case CardSet::FourStones:
      return all.fourStonesCardInfo;
    default:
      return all.shelemCardInfo;
  }
}

// What avatars and cards have in common.
template <typename Info>
Cosmetic Common(ShopItemType kind, const Info& info) {
  return {.kind = kind,
          .id = info.id,
          .type = info.type,
          .sprites = {info.sprite},
          .price = info.price,
          .buyed = info.buyed,
          .selected = info.selected,
          .vip = info.vip,
          .video = info.video,
          .newItem = info.newItem,
          .ticketFee = info.ticketFee,
          .adCount = info.adCount};
}

Cosmetic View(ShopItemType kind, const AvatarInfo& avatar) {
  Cosmetic item = Common(kind, avatar);
  item.unique = avatar.uniqe;
  return item;
}

Cosmetic View(ShopItemType kind, const CardInfo& card) {
  Cosmetic item = Common(kind, card);
  if (!card.frontSprites.empty()) item.sprites = card.frontSprites;
  item.unique = card.isUnique;
  const bool isTableGame = kind == ShopItemType::FourStonesFrontCard || kind == ShopItemType::ShelemFrontCard;
  item.hidden = card.isAvailableForNewPackage && isTableGame;
  return item;
}

Cosmetic View(ShopItemType kind, const Object3dProductData& dice) {
  const ShopInfo& own = *ShopInfo::instance;
  const bool isOwned = std::ranges::count(own.purchaseDicesIds, dice.id) > 0;
  return {.kind = kind,
          .id = dice.id,
          .type = dice.rarity,
          .sprites = dice.sprites,
          .price = dice.price,
          .buyed = isOwned,
          .selected = isOwned && own.selectedDiceId == dice.id,
          .vip = dice.vip,
          .video = dice.paymentType == videos,
          .newItem = dice.newItem,
          .ticketFee = dice.paymentType == tickets,
          .unique = dice.unique,
          .adCount = dice.adCount};
}

}  // namespace

const std::vector<CosmeticKind>& CosmeticKind::All() {
  using enum ShopItemType;
  constexpr const char* toBuy = "Are You Sure To Buy ?";
  const Words card{.fa = "آیا از خرید این کارت مطمئن هستین؟", .en = toBuy};
  static const std::vector<CosmeticKind> kinds = {
      {Avatar,
       {},
       FreeShopPackageType::Avatar,
       "avatars",
       3,
       "Avatar_",
       "avatar",
       "buy_avatar",
       {.fa = "آواتار", .en = "Avatar"},
       {.fa = "آیا از خرید این آواتار مطمئن هستین؟", .en = toBuy}},
      {BackCard,
       CardSet::Back,
       FreeShopPackageType::BackCard,
       "back_card",
       4,
       "BackCard_",
       "back_card",
       "back_card",
       {.fa = "پشت کارت", .en = "Card back"},
       {.fa = "آیا از خرید این پشت کارت مطمئن هستین؟", .en = toBuy}},
      {HokmFrontCard,
       CardSet::Hokm,
       FreeShopPackageType::FrontCard,
       "front_card",
       4,
       "FrontCard_",
       "front_card",
       "back_card",
       {.fa = "کارت حکم", .en = "Hokm cards"},
       card},
      {UnoFrontCard,
       CardSet::Uno,
       {},
       "",
       4,
       "UnoCard_",
       "uno_card",
       "back_card",
       {.fa = "کارت اونو", .en = "Uno cards"},
       card,
       true},
      {FourStonesFrontCard,
       CardSet::FourStones,
       {},
       "",
       4,
       "FourStonesCard_",
       "four_stones_card",
       "back_card",
       {.fa = "کارت چهار سنگ", .en = "Four Stones cards"},
       card,
       true},
      {ShelemFrontCard,
       CardSet::Shelem,
       {},
       "",
       4,
       "ShelemCard_",
       nullptr,
       "back_card",
       {.fa = "کارت شلم", .en = "Shelem cards"},
       card,
       true},
      {Dice,
       {},
       FreeShopPackageType::Dice,
       "dice",
       3,
       "Dice_",
       "buy_dice",
       "buy_dice",
       {.fa = "تاس", .en = "Die"},
       {.fa = "آیا از خرید این تاس مطمئن هستین؟", .en = toBuy}},
  };
  return kinds;
}

const CosmeticKind& CosmeticKind::Of(ShopItemType itemType) {
  return *FindBy(All(), &CosmeticKind::itemType, itemType);
}

std::vector<Cosmetic> CosmeticKind::Items() const {
  std::vector<Cosmetic> items;
  const auto add = [&](const auto& infos) {
    for (const auto& info : infos) items.push_back(View(itemType, info));
  };
  if (cards) {
    add(CardsOf(*cards));
  } else if (itemType == ShopItemType::Dice) {
    add(Catalogues::Get().DicesData);
  } else {
    add(Catalogues::Get().avatarInfo);
  }
  return items;
}

std::optional<Cosmetic> CosmeticKind::Find(int id) const {
  const std::vector<Cosmetic> items = Items();
  const Cosmetic* item = FindBy(items, &Cosmetic::id, id);
  return item ? std::optional(*item) : std::nullopt;
}

bool CosmeticKind::IsOwned(int id) const {
  const auto item = Find(id);
  return item && item->buyed;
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
  own.SaveShopData();
}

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
