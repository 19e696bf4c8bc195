#pragma once

#include "engine/Component.h"

namespace veloria {

// Lifts the particles of a screen to one layer, to see whether any lies below what it should fly over.
class FindAllParticles : public Component {
 public:
  Ref<Object> parent;

  void Get();
  static void Describe(Type& type);
};

}  // namespace veloria
