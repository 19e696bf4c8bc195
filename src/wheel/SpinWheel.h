#pragma once

#include <vector>

#include "wheel/SpinGifInfo.h"

namespace veloria {

// The prizes on the wheel, and the slot at which it will stop. Both are decided before the wheel turns.
struct SpinWheel {
  static constexpr int slots = 8;
  static constexpr int slotAngle = 360 / slots;

  std::vector<SpinGifInfo> gifts;  // the first prize is at the top, and the others follow clockwise
  int GiftIndex = -1;              // the slot that wins

  bool IsFilled() const { return GiftIndex >= 0; }
  const SpinGifInfo& Prize() const { return gifts[static_cast<std::size_t>(GiftIndex)]; }
  // How far the wheel turns clockwise, in degrees: four times round, and then until the prize is at the top.
  int Turn() const { return 4 * 360 - slotAngle * GiftIndex; }

  // Fills the slots with prizes from a table and draws the winning one. All prizes of the table come equally often, as
  // far as the number of slots allows. Gives false, and leaves the wheel empty, if no prize can be won. Without
  // `hasSpin`, further spins are left out. Things that the player owns are left out as long as there are other prizes.
  bool SpinInit(std::vector<SpinGifInfo> table, bool hasSpin);
  // Draws the winning slot: goes from slot to slot, as often as necessary, and gives each one its chance to win.
  void Draw();
};

}  // namespace veloria
