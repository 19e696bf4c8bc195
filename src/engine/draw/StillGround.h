#pragma once

namespace veloria {

class Graphic;

// Finds the lowest graphic that keeps moving; large ones take precedence over small ones. Everything below it is kept
// as one picture. This saves most of the work when rays or confetti move over a crowded screen.
class StillGround {
 public:
  // The lowest graphic above the part of the picture that doesn't move. This graphic may no longer exist.
  const Graphic* Above() const { return above_; }

  // Must be called in each frame with the lowest graphic that has moved, or null.
  void Watch(const Graphic* moving) {
    if (!moving) return;
    movesFor_ = moving == moving_ ? movesFor_ + 1 : 0;
    moving_ = moving;
    constexpr int enough = 5;
    if (movesFor_ >= enough) above_ = moving;
  }

 private:
  const Graphic* above_ = nullptr;
  const Graphic* moving_ = nullptr;
  int movesFor_ = 0;  // for how many frames the same graphic has been the lowest moving one
};

}  // namespace veloria
