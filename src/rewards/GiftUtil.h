#pragma once

#include "rewards/RewardLook.h"

namespace veloria {

// The gift for one day of the daily gifts.
struct DailyRewardItem {
  GiftRewardType giftRewardType = GiftRewardType::none;
  int dailyValue = 0;
  int dailyId = 0;  // the number of the day, counted from 1
  bool wasClaim = false;
  bool isLock = false;  // whether the day hasn't come yet, so that the player can't take its gift
};

class GiftUtil {
 public:
  // Chooses at random the amount or the thing that the player gets on a day. The number is at least `firstAmount` and
  // less than `lastAmount`; if the range runs backwards, it is `firstAmount`. Things that the player owns are less
  // likely, but still possible. Other kinds of gifts aren't changed.
  static void UpdateDailyGiftAmountValue(DailyRewardItem& item, int firstAmount, int lastAmount,
                                         int roundingMultiplier);
  // Chooses at random a thing of this kind, such as an avatar, with an id from `firstId` to below `lastId`.
  static int DrawThing(GiftRewardType type, int firstId, int lastId);
  // Whether the player already owns this thing, such as an avatar. False for amounts, such as coins.
  static bool IsOwned(GiftRewardType type, int id);
};

}  // namespace veloria
