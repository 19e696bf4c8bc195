#pragma once

namespace veloria {

// What the wheel of fortune gives. The amount of a thing to own is its number in the catalogue.
enum class GiftType {
  None,
  SmallGold,
  MediumGold,
  LargeGold,
  Avatar,
  Lucky,
  BackCard,
  Spin,
  Xp,
  Ticket,
  Vip,
  VipPlus,
  DonateTicket,
  StickerPack,
  FrontCard,
  UnoFrontCard,
  FourStoneFrontCard,
  Dice
};

}  // namespace veloria
