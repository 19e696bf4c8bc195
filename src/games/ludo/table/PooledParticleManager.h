#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Particles;

enum class LudoParticleType { NormalTargetPlace, HitTargetPlace, HitNut, NutStep };
inline std::vector<const char*> EnumNames(LudoParticleType) {
  return {"NormalTargetPlace", "HitTargetPlace", "HitNut", "NutStep"};
}

// A particle effect on the Ludo board, such as a burst of sparks. It isn't deleted when it ends, but hidden, and can
// then be used again elsewhere.
class PooledParticleHelper : public Component {
 public:
  LudoParticleType particleType = LudoParticleType::NormalTargetPlace;

  bool IsBeingUsed() const { return GetObject().IsActive(); }
  void Show(Vec3 place);
  void Hide() { GetObject().SetActive(false); }
  // Hides the particle effect when it has ended, so that it can be used again elsewhere.
  void Update() override;
  static void Describe(Type& type);
};

// The particle effects of a Ludo board, all of them children of its object.
class PooledParticleManager : public Component {
 public:
  // Marks a square to which a piece may move; a square that is marked already keeps its mark.
  void ActivateTargetablePlaceParticle(Vec3 place, bool targetIsHit);
  void DisableAllTargetablePlacesParticles();
  void ShowHitParticles(Vec3 place) { AvailablePooledParticle(LudoParticleType::HitNut).Show(place); }
  // Lets a ring of light spread where a piece has stepped, in the colour of that piece.
  void ShowStep(Vec3 place, Color color);

  // Finds a free effect of this kind. If there is none, logs an error and returns the first effect in the list.
  PooledParticleHelper& AvailablePooledParticle(LudoParticleType type);
};

}  // namespace veloria
