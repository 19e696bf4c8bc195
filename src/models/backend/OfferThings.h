#pragma once

#include <algorithm>
#include <string_view>

#include "models/backend/GiftRewardType.h"

namespace veloria::models {

// A kind of item, such as an avatar, that the shop's special offers can contain. There are five offers, numbered from 1
// to 5, and `places` lists those that can contain it: "12" means the first two.
struct OfferThing {
  std::string_view name;
  std::string_view places;
};
constexpr OfferThing offerThings[] = {{"avatar", "12"},
                                      {"avatar2", "12"},
                                      {"sticker_pack", "12"},
                                      {"back_card", "12345"},
                                      {"back_card_2", "5"},
                                      {"front_card", "34"},
                                      {"dice", "1234"},
                                      {"border", "3"},
                                      {"coin", "12345"},
                                      {"ticket", "12345"},
                                      {"ticket_donate", "345"},
                                      {"lucky", "1234"},
                                      {"vip", "4"},
                                      {"tournament_point", "12345"}};

// Whether a special offer can contain this kind of item. Here `place` counts the offers from 0.
constexpr bool FitsOffer(std::string_view thing, int place) {
  const auto* const known = std::ranges::find(offerThings, thing, &OfferThing::name);
  return known != std::end(offerThings) && known->places.find(static_cast<char>('1' + place)) != std::string_view::npos;
}

// The kinds of items that the welcome offer in the shop can contain, in the order in which the player gets them.
constexpr GiftRewardType welcomeThings[] = {GiftRewardType::coin,
                                            GiftRewardType::ticket,
                                            GiftRewardType::vip,
                                            GiftRewardType::vipm,
                                            GiftRewardType::double_avatar,
                                            GiftRewardType::avatar,
                                            GiftRewardType::sticker_pack,
                                            GiftRewardType::back_card,
                                            GiftRewardType::front_card,
                                            GiftRewardType::uno_front_card,
                                            GiftRewardType::fourstones_front_card,
                                            GiftRewardType::lucky};

}  // namespace veloria::models
