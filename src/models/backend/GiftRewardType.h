#pragma once

#include "base/Enum.h"

namespace veloria::models {

// The kinds of rewards that a player can get, such as coins or an avatar. The configuration and the server's messages
// use these names.
VELORIA_ENUM(GiftRewardType, std::int32_t, none, coin, ticket, ticket_donate, vip, vipm, lucky, xp, avatar, back_card,
             front_card, uno_front_card, fourstones_front_card, sticker_pack, chamber_cup, border, dice,
             shelem_front_card, coin_donate, double_avatar = 20, green_verification, souvenir, profile_visitor, music,
             NormalSpin, tournament_booster, cup, diamond)

}  // namespace veloria::models
