#pragma once

#include "engine/Component.h"

namespace veloria {

// Enlarges its object when the available height is greater than `usual`, so that high screens don't look empty.
class GrowsWithRoom : public Component {
 public:
  float usual = 0;
  // On a high screen the object uses only this share of the additional height to grow. If it used all of it, it would
  // become wider than the screen.
  float share = 0.6f;
  float largest = 1.5f;

  void LateUpdate() override;
  static void Describe(Type& type);
};

}  // namespace veloria
