/*
 * Places each particle anew in every Update, by the share of its life that remains. If Start finds
 * no Particles, it disables the component.
 */
#include "ui/widgets/ParticleToTarget.h"

#include "engine/Describe.h"
#include "engine/draw/Particles.h"

namespace veloria {

VELORIA_COMPONENT(ParticleToTarget)

void ParticleToTarget::Describe(Type& type) { VELORIA_FIELDS(ParticleToTarget, target); }

void ParticleToTarget::Start() {
  system_ = GetObject().Find<Particles>();
  if (system_) {
    system_->Play();
  } else {
    SetEnabled(false);
  }
}

void ParticleToTarget::Update() {
  // The particles' positions are relative to this object, so the target's world position is
  // converted first.
  const Vec3 place = GetObject().WorldMatrix().Inverse() * target->Position();
  for (Particles::Particle& particle : system_->particles) {
    particle.position = Lerp(place, particle.position, particle.remaining / particle.lifetime);
  }
}

}  // namespace veloria
