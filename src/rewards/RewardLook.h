#pragma once

#include <optional>
#include <string>

#include "models/backend/GiftRewardType.h"
#include "services/packs/ShopItems.h"

namespace veloria {

class Image;

using models::GiftRewardType;

// A reward for the player. `value` is an amount, such as "500" coins, or the number of a thing, such as an avatar. For
// a pair of avatars, it is two numbers with "-" between them.
struct GiftPanelReward {
  GiftRewardType giftRewardType = GiftRewardType::none;
  std::string value;
  int vipShare = 0;  // if the reward is an amount of coins: how many of them are a bonus for VIP players
};

// The kind of cards for which the reward is a design, such as backs. Returns nothing if the reward is no design for
// cards.
std::optional<CardSet> CardSetOf(GiftRewardType type);

// The picture and the text with which a reward is shown everywhere in the game.
struct RewardLook {
  Picture picture;  // the reward's picture; if it is empty, this kind of reward is never shown
  Picture second;   // the picture of the second avatar, if the reward is a pair of them
  std::string text;
  Picture wearer;  // if the reward is a border for avatars: the player's own avatar, which is shown inside it
  // If the reward is a sticker pack: the pack's number, by which some of its stickers are shown; otherwise -1.
  int stickers = -1;

  // Finds the picture and the text for a reward. If its picture isn't on this device, another one takes its place.
  static RewardLook Of(const GiftPanelReward& reward);
  // Shows the reward in an image. A border appears around the player's avatar. Stickers that aren't on this device are
  // downloaded.
  void ShowIn(Image& image) const;
};

}  // namespace veloria
