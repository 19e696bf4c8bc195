#pragma once

#include "engine/Component.h"

namespace veloria {

// Puts all particles of a screen on one layer. This shows whether some of them are hidden by things above which they
// should fly.
class FindAllParticles : public Component {
 public:
  Ref<Object> parent;

  void Get();
  static void Describe(Type& type);
};

}  // namespace veloria
