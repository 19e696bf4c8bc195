#pragma once

#include "engine/Component.h"

namespace veloria {

class Particles;

// Draws the particles of its object to a target, which each of them reaches at the end of its life.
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
