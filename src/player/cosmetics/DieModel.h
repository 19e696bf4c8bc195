#pragma once

#include <memory>

#include "engine/Component.h"

namespace veloria {

struct Material;

// Gives a three-dimensional die the design that a player has chosen. This component must belong to the same object as
// the component `Model`, which draws the die.
class DieModel : public Component {
 public:
  // Shows the die in the design with this id, or in the first one if the pictures of this design aren't on this device.
  void Wear(int diceId);

 private:
  std::shared_ptr<Material> usual_;
};

}  // namespace veloria
