#pragma once

#include <optional>
#include <string>

#include "models/backend/GiftRewardType.h"
#include "services/packs/ShopItems.h"

namespace veloria {

class Image;

using models::GiftRewardType;

// Something that a player is given. `value` holds an amount, or the number of a thing. For two avatars, it holds two
// numbers with "-" between them.
struct GiftPanelReward {
  GiftRewardType giftRewardType = GiftRewardType::none;
  std::string value;
  int vipShare = 0;  // the part of the coins that was added by VIP
};

// The kind of cards to which a reward belongs. Gives nothing if it is no card.
std::optional<CardSet> CardSetOf(GiftRewardType type);

// How a reward is shown everywhere in the game.
struct RewardLook {
  Picture picture;  // the reward's picture; if it is empty, this kind of reward is never shown
  Picture second;   // the picture of the second avatar, if the reward is a pair of them
  std::string text;
  Picture wearer;     // for a border, the player's own avatar, which is shown inside it
  int stickers = -1;  // the number of a sticker pack; some of its stickers are shown once they have loaded

  // Finds out how a reward is shown. If its picture isn't on this device, a stand-in is used.
  static RewardLook Of(const GiftPanelReward& reward);
  // Shows the reward in an image. A border appears around the player's avatar. Stickers that aren't on this device are
  // downloaded.
  void ShowIn(Image& image) const;
};

}  // namespace veloria
