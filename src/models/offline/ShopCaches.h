#pragma once

#include "models/json/DateTime.h"
#include "models/json/Enum.h"
#include "models/json/Model.h"

// What the shop remembers on the device. All times are the server's.
namespace veloria::models {

VELORIA_ENUM(ShopItemType, std::int32_t, None, Avatar, Dice, HokmFrontCard, UnoFrontCard, FourStonesFrontCard,
             ShelemFrontCard, BackCard)

// The items of one kind that the shop shows for a day.
struct ShopItem {
  ShopItemType itemType = ShopItemType::None;
  List<std::int32_t> indexes = nullptr;
  DateTime saveTime;

  static const Members members;
};

// The preference "shop_items".
struct ShopItemList {
  List<ShopItem> shopItems;

  // Replaces the selection of the same kind in its place, or adds a new one at the end.
  void Set(ShopItem item);

  static const Members members;
};

// The preference "free_shop_package_" with the name of the package kind as its end.
VELORIA_ENUM(FreeShopPackageType, std::int32_t, Avatar = 1, BackCard = 2, FrontCard = 3, Dice = 4)

// An item that costs a number of watched ads.
struct ShopFreeItemData {
  std::int32_t id = 0;
  std::int32_t adCount = 0;

  static const Members members;
};

struct ShopFreeData {
  List<ShopFreeItemData> itemData = nullptr;
  DateTime saveTime;

  static const Members members;
};

}  // namespace veloria::models
