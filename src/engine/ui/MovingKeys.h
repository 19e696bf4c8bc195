#pragma once

#include <vector>

#include "engine/input/Pointer.h"

namespace veloria {

// Keys that change their places by themselves, each an object of its own: a finger that is on its way then hits the one
// that it was sent to, or nothing when that has gone. Lists of data have ListController for this.
class MovingKeys : public ShiftingKeys {
 public:
  std::optional<Vec2> Follow(Vec2 place) const override;

 protected:
  // Call it before they move.
  void OnMoving(const std::vector<Object*>& keys);

 private:
  std::vector<std::pair<Ref<Object>, Rect>> before_;
};

}  // namespace veloria
