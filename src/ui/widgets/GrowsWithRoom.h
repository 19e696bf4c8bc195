#pragma once

#include "engine/Component.h"

namespace veloria {

// Enlarges a thing when the room in which it stands is higher than `usual`, so that a high one isn't left empty.
class GrowsWithRoom : public Component {
 public:
  float usual = 0;

  void LateUpdate() override;
  static void Describe(Type& type);
};

}  // namespace veloria
