#pragma once

#include <vector>

#include "rewards/wheel/SpinGifInfo.h"

namespace veloria {

// The prizes on the wheel of fortune, and the slot at which it will stop. Both are decided before the player sees the
// wheel turn.
struct SpinWheel {
  static constexpr int slots = 8;
  static constexpr int slotAngle = 360 / slots;

  std::vector<SpinGifInfo> gifts;  // the prizes on the wheel: the first is at the top, and the others follow clockwise
  // The position in `gifts` of the prize that the player wins; -1 while the wheel is empty.
  int GiftIndex = -1;

  bool IsFilled() const { return GiftIndex >= 0; }
  const SpinGifInfo& Prize() const { return gifts[static_cast<std::size_t>(GiftIndex)]; }
  // How far the wheel turns clockwise, in degrees: four times round, and then until the prize is at the top.
  int Turn() const { return 4 * 360 - slotAngle * GiftIndex; }

  // Fills the wheel's slots with prizes from a table, and chooses the winning slot at random. Every prize of the table
  // is used equally often if the number of slots allows it. Prizes that the player already owns are only used if there
  // are no others; free spins only if `hasSpin` is true. Gives false, and leaves the wheel empty, if no prize can be
  // won.
  bool SpinInit(std::vector<SpinGifInfo> table, bool hasSpin);
  // Chooses the winning slot: goes round the wheel, and draws for each slot by its prize's chance whether it wins,
  // until one does.
  void Draw();
  // Moves all prizes on by the same number of slots, so that this one is at the top. If it isn't on the wheel any more,
  // because the player owns it now, it is only shown there, and can't be won. The winning prize stays the same.
  void BringToTop(const SpinGifInfo& gift);
};

}  // namespace veloria
