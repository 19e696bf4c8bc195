#pragma once

#include <vector>

#include "engine/input/Pointer.h"

namespace veloria {

// Holds buttons that change their positions by themselves. If they move while the player is tapping, the tap hits the
// button for which it was meant, or nothing if that button has gone. Lists of data use ListController for this.
class MovingKeys : public ShiftingKeys {
 public:
  std::optional<Vec2> Follow(Vec2 place) const override;

 protected:
  // Must be called just before the buttons move.
  void OnMoving(const std::vector<Object*>& keys);

 private:
  std::vector<std::pair<Ref<Object>, Rect>> before_;
};

}  // namespace veloria
