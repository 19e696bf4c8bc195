#pragma once

#include <vector>

#include "wheel/SpinGifInfo.h"

namespace veloria {

// What lies on the wheel, and where it will stop next. Both are settled before it turns.
struct SpinWheel {
  static constexpr int slots = 8;
  static constexpr int slotAngle = 360 / slots;

  std::vector<SpinGifInfo> gifts;  // by slot: the first at the top, the others clockwise
  int GiftIndex = -1;              // the slot that wins

  bool IsFilled() const { return GiftIndex >= 0; }
  const SpinGifInfo& Prize() const { return gifts[static_cast<std::size_t>(GiftIndex)]; }
  // How far it turns, in degrees clockwise: four times round, and on until the prize is at the top.
  int Turn() const { return 4 * 360 - slotAngle * GiftIndex; }

  // Lays out prizes of a table, each as often as the others, and draws one. False when the table has none that could be
  // won; the wheel is empty then. Further spins may be left out. So are things that the player has, as long as there is
  // anything else.
  bool SpinInit(std::vector<SpinGifInfo> table, bool hasSpin);
  // Slot after slot has its chance, again and again until one wins.
  void Draw();
};

}  // namespace veloria
