#pragma once

#include <atomic>

namespace veloria {

// Moving things make some people dizzy, so phones and desktops have a setting that asks programs for less motion. Then
// the game lets windows only fade, and leaves out ornaments such as confetti. Cards, pieces and dice still move,
// because the player has to follow them.
class Motion {
 public:
  static inline std::atomic<bool> isReduced = false;

  // Asks the phone or the desktop for the player's wish, which becomes known at once or a moment later.
  static void Ask();
};

}  // namespace veloria
