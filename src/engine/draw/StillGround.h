#pragma once

namespace veloria {

class Graphic;

// Finds the lowest graphic that keeps moving. Everything below it is then kept as one picture, which needn't be drawn
// in each frame. This saves most of the work when rays or confetti move over a crowded screen.
class StillGround {
 public:
  // The lowest graphic that keeps moving; everything below it stands still. This graphic may already be destroyed.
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
  int movesFor_ = 0;  // how many times in a row `moving_` was the lowest moving graphic
};

}  // namespace veloria
