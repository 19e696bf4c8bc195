#pragma once

#include "models/backend/GiftType.h"
#include "rewards/RewardLook.h"

namespace veloria {

using models::GiftType;

// A prize on the wheel of fortune. The wheel stops more often at a prize with a higher chance, from 0 to 100.
struct SpinGifInfo {
  GiftType giftType = GiftType::None;
  int giftAmount = 0;  // the amount of the prize; for a thing that the player comes to own, its number
  int chance = 0;

  bool operator==(const SpinGifInfo&) const = default;
};

class SpinUtil {
 public:
  // Draws the amount or the thing of a prize, from `firstAmount` to below `lastAmount`.
  static void UpdateSpinGiftAmountValue(SpinGifInfo& gift, int firstAmount, int lastAmount, int roundingMultiplier);
  // Converts a prize of the wheel to the reward as which it is given and shown.
  static GiftPanelReward RewardOf(GiftType type, int amount);
  // Whether the player already owns this prize.
  static bool IsOwned(const SpinGifInfo& gift);
  // Finds a kind of prize by its name. An unknown name gives `None`.
  static GiftType FindType(const std::string& name);
};

}  // namespace veloria
