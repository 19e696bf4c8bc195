#pragma once

#include "rewards/RewardLook.h"

namespace veloria {

// What one day of the daily gift brings.
struct DailyRewardItem {
  GiftRewardType giftRewardType = GiftRewardType::none;
  int dailyValue = 0;
  int dailyId = 0;  // the first day is 1
  bool wasClaim = false;
  bool isLock = false;  // its day is yet to come
};

class GiftUtil {
 public:
  // Draws the amount or the thing of a day from `firstAmount` to below `lastAmount`. Things that the player owns are
  // mostly avoided. Other kinds stay as they are. A range that runs backwards counts as its first number.
  static void UpdateDailyGiftAmountValue(DailyRewardItem& item, int firstAmount, int lastAmount,
                                         int roundingMultiplier);
  // A thing of this kind, from `firstId` to below `lastId`.
  static int DrawThing(GiftRewardType type, int firstId, int lastId);
  // Whether the player has this thing; amounts are never owned.
  static bool IsOwned(GiftRewardType type, int id);
};

}  // namespace veloria
