#pragma once

namespace veloria {

class Graphic;

// Finds out below which graphic nothing moves, or nothing large. What lies there is kept as one picture, which spares
// most of the work where rays or confetti move over a crowded screen.
class StillGround {
 public:
  // The graphic above it; it may be gone.
  const Graphic* Above() const { return above_; }

  // Hears in each frame which was the lowest one that moved, if any.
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
  int movesFor_ = 0;  // frames
};

}  // namespace veloria
