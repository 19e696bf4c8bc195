#pragma once

#include "rewards/RewardLook.h"

namespace veloria {

// The gift for one day of the daily series.
struct DailyRewardItem {
  GiftRewardType giftRewardType = GiftRewardType::none;
  int dailyValue = 0;
  int dailyId = 0;  // counted from 1
  bool wasClaim = false;
  bool isLock = false;  // whether the day is still to come
};

class GiftUtil {
 public:
  // Draws at random the amount or the thing that is the gift for a day, from `firstAmount` to below `lastAmount`.
  // Things that the player owns are less likely, but still possible. Other kinds of gifts aren't changed. If the range
  // runs backwards, its first number is used.
  static void UpdateDailyGiftAmountValue(DailyRewardItem& item, int firstAmount, int lastAmount,
                                         int roundingMultiplier);
  // Draws at random a gift of this kind, with an id from `firstId` to below `lastId`.
  static int DrawThing(GiftRewardType type, int firstId, int lastId);
  // Whether the player owns this thing. Amounts are never owned.
  static bool IsOwned(GiftRewardType type, int id);
};

}  // namespace veloria
