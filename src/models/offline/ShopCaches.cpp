/*
 * Replaces offers in the shop's stored list by their type, and gives the shop's records their JSON
 * keys, which start at "1" here.
 */
#include "models/offline/ShopCaches.h"

#include "models/json/Members.h"

namespace veloria::models {

void ShopItemList::Set(ShopItem item) {
  // The type alone decides. If the list holds Avatar and Dice, a new Dice entry takes the second
  // place and the order stays, while a BackCard entry is added at the end.
  const auto same = std::find_if(shopItems.begin(), shopItems.end(),
                                 [&](const ShopItem& other) { return other.itemType == item.itemType; });
  if (same == shopItems.end()) {
    shopItems.push_back(std::move(item));
  } else {
    *same = std::move(item);
  }
}

const Members ShopItem::members = MembersOf<ShopItem>({
    {"1", &ShopItem::itemType},
    {"2", &ShopItem::indexes},
    {"3", &ShopItem::saveTime},
});

const Members ShopItemList::members = MembersOf<ShopItemList>({
    {"1", &ShopItemList::shopItems},
});

const Members ShopFreeItemData::members = MembersOf<ShopFreeItemData>({
    {"1", &ShopFreeItemData::id},
    {"2", &ShopFreeItemData::adCount},
});

const Members ShopFreeData::members = MembersOf<ShopFreeData>({
    {"1", &ShopFreeData::itemData},
    {"2", &ShopFreeData::saveTime},
});

}  // namespace veloria::models
