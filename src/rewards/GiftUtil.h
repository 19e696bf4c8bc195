#pragma once

#include "rewards/RewardLook.h"

namespace veloria {

// The gift for one day of the daily gifts.
struct DailyRewardItem {
  GiftRewardType giftRewardType = GiftRewardType::none;
  int dailyValue = 0;
  int dailyId = 0;  // the day to which this daily gift belongs, counted from 1
  bool wasClaim = false;
  bool isLock = false;  // whether the day of this daily gift hasn't come yet, so that the player can't take it
};

class GiftUtil {
 public:
  // Chooses at random how much a gift contains, such as the number of coins, or which thing it is, such as an avatar.
  // The amount or the thing's id is at least `firstAmount` and less than `lastAmount`; if the range runs backwards, it
  // is `firstAmount`. Things that the player owns are less likely, but still possible. Kinds of gifts for which there
  // is nothing to choose aren't changed.
  static void UpdateDailyGiftAmountValue(DailyRewardItem& item, int firstAmount, int lastAmount,
                                         int roundingMultiplier);
  // Chooses at random a thing of this kind, such as an avatar, with an id from `firstId` to below `lastId`.
  static int DrawThing(GiftRewardType type, int firstId, int lastId);
  // Whether the player already owns this thing, such as an avatar. False for amounts, such as coins.
  static bool IsOwned(GiftRewardType type, int id);
};

}  // namespace veloria
