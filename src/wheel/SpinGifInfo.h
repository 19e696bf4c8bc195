#pragma once

#include "models/backend/GiftType.h"
#include "rewards/RewardLook.h"

namespace veloria {

using models::GiftType;

// A prize of the wheel. The higher its chance, from 0 to 100, the more often it stops there.
struct SpinGifInfo {
  GiftType giftType = GiftType::None;
  int giftAmount = 0;  // of a thing to own: its number
  int chance = 0;

  bool operator==(const SpinGifInfo&) const = default;
};

class SpinUtil {
 public:
  // Draws the amount, or the thing, of a prize from `firstAmount` to below `lastAmount`.
  static void UpdateSpinGiftAmountValue(SpinGifInfo& gift, int firstAmount, int lastAmount, int roundingMultiplier);
  // What a prize is given and shown as.
  static GiftPanelReward RewardOf(GiftType type, int amount);
  // Whether the player has this thing.
  static bool IsOwned(const SpinGifInfo& gift);
  // `None` also for names that are no kind.
  static GiftType FindType(const std::string& name);
};

}  // namespace veloria
