#pragma once

#include <memory>

#include "engine/Component.h"

namespace veloria {

struct Material;

// Dresses the Model beside it as one of the dice that players throw.
class DieModel : public Component {
 public:
  // The first one stands in for one whose looks aren't here.
  void Wear(int diceId);
  static void Describe(Type&) {}

 private:
  std::shared_ptr<Material> usual_;
};

}  // namespace veloria
