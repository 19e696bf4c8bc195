#pragma once

#include <memory>

#include "engine/Component.h"

namespace veloria {

struct Material;

// Gives the Model beside this component the look of one of the dice that players throw.
class DieModel : public Component {
 public:
  // Shows these dice, or the first ones when their looks aren't on this device.
  void Wear(int diceId);
  static void Describe(Type&) {}

 private:
  std::shared_ptr<Material> usual_;
};

}  // namespace veloria
