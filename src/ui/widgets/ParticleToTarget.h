#pragma once

#include "engine/Component.h"

namespace veloria {

class Particles;

// Moves the particles of its object to a target. Each particle reaches the target at the end of its life.
class ParticleToTarget : public Component {
 public:
  Ref<Object> target;

  void Start() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  Ref<Particles> system_;
};

}  // namespace veloria
