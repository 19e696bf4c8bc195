#pragma once

#include "models/json/Enum.h"

namespace veloria::models {

// What the wheel of fortune gives. The configuration and the services use these names. For a thing that the player
// comes to own, the amount is its number in the catalogue.
VELORIA_ENUM(GiftType, std::int32_t, None, SmallGold, MediumGold, LargeGold, Avatar, Lucky, BackCard, Spin, Xp, Ticket,
             Vip, VipPlus, DonateTicket, StickerPack, FrontCard, UnoFrontCard, FourStoneFrontCard, Dice)

}  // namespace veloria::models
