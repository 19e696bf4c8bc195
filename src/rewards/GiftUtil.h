#pragma once

#include "rewards/RewardLook.h"

namespace veloria {

// What one day of the daily gift brings.
struct DailyRewardItem {
  GiftRewardType giftRewardType = GiftRewardType::none;
  int dailyValue = 0;
};

class GiftUtil {
 public:
  // Draws the amount or the thing of a day from `firstAmount` to below `lastAmount`. Things that the player owns are
  // mostly avoided. Other kinds stay as they are.
  static void UpdateDailyGiftAmountValue(DailyRewardItem& item, int firstAmount, int lastAmount,
                                         int roundingMultiplier);
};

}  // namespace veloria
