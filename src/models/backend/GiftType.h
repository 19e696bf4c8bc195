#pragma once

#include "models/json/Enum.h"

namespace veloria::models {

// What the wheel of fortune gives; the configuration and the servers name it so. The amount of a thing to own is its
// number in the catalogue.
VELORIA_ENUM(GiftType, std::int32_t, None, SmallGold, MediumGold, LargeGold, Avatar, Lucky, BackCard, Spin, Xp, Ticket,
             Vip, VipPlus, DonateTicket, StickerPack, FrontCard, UnoFrontCard, FourStoneFrontCard, Dice)

}  // namespace veloria::models
