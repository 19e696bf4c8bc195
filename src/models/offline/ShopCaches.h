#pragma once

#include "base/Enum.h"
#include "models/json/DateTime.h"
#include "models/json/Model.h"

// The records that the shop stores on the device, such as the items that it offers today. All times in them are by the
// server's clock.
namespace veloria::models {

VELORIA_ENUM(ShopItemType, std::int32_t, None, Avatar, Dice, HokmFrontCard, UnoFrontCard, FourStonesFrontCard,
             ShelemFrontCard, BackCard)

// The items of one kind, such as avatars, that the shop offers today.
struct ShopItem {
  ShopItemType itemType = ShopItemType::None;
  List<std::int32_t> indexes = nullptr;
  DateTime saveTime;

  static const Members members;
};

// All items that the shop offers today. They are stored in the preference "shop_items".
struct ShopItemList {
  List<ShopItem> shopItems;

  // Stores today's shop items of one kind, such as avatars, in place of the earlier items of this kind.
  void Set(ShopItem item);

  static const Members members;
};

// The kinds of items that players can get for watching adverts instead of paying. The preference "free_shop_package_"
// with the kind's name at its end stores the player's progress.
VELORIA_ENUM(FreeShopPackageType, std::int32_t, Avatar = 1, BackCard = 2, FrontCard = 3, Dice = 4)

// An item that the player pays for by watching a number of adverts.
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
