#pragma once

#include <optional>
#include <string>

#include "models/backend/GiftRewardType.h"
#include "services/packs/ShopItems.h"

namespace veloria {

class Image;

using models::GiftRewardType;

// Something that a player is given: an amount, or the number of a thing; two numbers joined by "-" for two avatars.
struct GiftPanelReward {
  GiftRewardType giftRewardType = GiftRewardType::none;
  std::string value;
  int vipShare = 0;  // what VIP has added to the coins
};

// Whose cards these are; none for all else.
std::optional<CardSet> CardSetOf(GiftRewardType type);

// How a reward is shown everywhere.
struct RewardLook {
  Picture picture;  // empty: this kind is never shown
  Picture second;   // of two avatars
  std::string text;
  Picture wearer;     // of a border: the player's own face
  int stickers = -1;  // the pack of which some are shown as soon as they are here

  // What is not on this device is shown by its stand-in.
  static RewardLook Of(const GiftPanelReward& reward);
  // A border is worn there, not an empty ring, and stickers that aren't on this device are fetched.
  void ShowIn(Image& image) const;
};

}  // namespace veloria
