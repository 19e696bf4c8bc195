#pragma once

#include "engine/Component.h"

namespace veloria {

// Enlarges its object when the available height is greater than `usual`, so that high screens don't look empty.
class GrowsWithRoom : public Component {
 public:
  float usual = 0;

  void LateUpdate() override;
  static void Describe(Type& type);
};

}  // namespace veloria
