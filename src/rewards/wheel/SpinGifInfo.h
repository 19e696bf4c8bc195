#pragma once

#include "models/backend/GiftType.h"
#include "rewards/RewardLook.h"

namespace veloria {

using models::GiftType;

// A prize on the wheel of fortune. The wheel stops more often at a prize with a higher chance, from 0 to 100.
struct SpinGifInfo {
  GiftType giftType = GiftType::None;
  // The amount of the prize, such as the number of coins; if the prize is a thing such as an avatar, its id.
  int giftAmount = 0;
  int chance = 0;

  bool operator==(const SpinGifInfo&) const = default;
};

class SpinUtil {
 public:
  // Chooses at random how many coins or tickets the prize has, or which avatar it is: a number from `firstAmount` to
  // below `lastAmount`.
  static void UpdateSpinGiftAmountValue(SpinGifInfo& gift, int firstAmount, int lastAmount, int roundingMultiplier);
  // Converts a prize of the wheel to the general type for rewards, with which the game gives and shows it.
  static GiftPanelReward RewardOf(GiftType type, int amount);
  // Whether the player already owns this prize.
  static bool IsOwned(const SpinGifInfo& gift);
  // Finds a kind of prize by its name. An unknown name gives `None`.
  static GiftType FindType(const std::string& name);
};

}  // namespace veloria
