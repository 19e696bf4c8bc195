#pragma once

#include <algorithm>
#include <string_view>

#include "models/backend/GiftRewardType.h"

namespace veloria::models {

// A kind of thing that special offers may contain. `name` is the configuration's name for it, and `places` lists the
// offers, numbered from 1 to 5, that may contain it.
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

// Whether a special offer may contain this kind of thing. `place` is the number of the offer, counted from 0.
constexpr bool FitsOffer(std::string_view thing, int place) {
  const auto* const known = std::ranges::find(offerThings, thing, &OfferThing::name);
  return known != std::end(offerThings) && known->places.find(static_cast<char>('1' + place)) != std::string_view::npos;
}

// The kinds of things that a pack of the welcome offer may hold, in the order in which the player gets them.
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
