#pragma once

#include "base/Enum.h"

namespace veloria::models {

// The kinds of prizes on the wheel of fortune. The configuration and the server's messages use these names. For a prize
// such as an avatar, the amount field holds its number in the catalogue.
VELORIA_ENUM(GiftType, std::int32_t, None, SmallGold, MediumGold, LargeGold, Avatar, Lucky, BackCard, Spin, Xp, Ticket,
             Vip, VipPlus, DonateTicket, StickerPack, FrontCard, UnoFrontCard, FourStoneFrontCard, Dice)

}  // namespace veloria::models
