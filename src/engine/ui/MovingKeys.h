#pragma once

#include <vector>

#include "engine/input/Pointer.h"

namespace veloria {

// The base class for groups of buttons that may move by themselves. If a button moves just while the player is tapping
// it, the tap still counts for this button. If the button has disappeared, the tap does nothing. Lists use
// ListController for the same purpose.
class MovingKeys : public ShiftingKeys {
 public:
  std::optional<Vec2> Follow(Vec2 place) const override;

 protected:
  // Derived classes must call this function just before their buttons move. It remembers where the buttons were, so
  // that a tap at the old position of a button still counts for this button.
  void OnMoving(const std::vector<Object*>& keys);

 private:
  std::vector<std::pair<Ref<Object>, Rect>> before_;
};

}  // namespace veloria
