#pragma once

#include "engine/Component.h"

namespace veloria {

// Enlarges its object when the room around it is higher than `usual`, so that a high room doesn't look empty.
class GrowsWithRoom : public Component {
 public:
  float usual = 0;

  void LateUpdate() override;
  static void Describe(Type& type);
};

}  // namespace veloria
