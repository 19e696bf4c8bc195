#pragma once

#include "models/backend/GiftRewardType.h"

namespace veloria {

// The looks that the player owns, by their numbers, in the record "shop_info". Also what this device has no pictures
// for is kept.
class OwnedItems {
 public:
  // Owned from now on, and worn. False for kinds that are no looks.
  static bool Add(models::GiftRewardType kind, int id);
};

}  // namespace veloria
