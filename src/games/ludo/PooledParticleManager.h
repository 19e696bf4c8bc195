#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Particles;

enum class LudoParticleType { NormalTargetPlace, HitTargetPlace, HitNut, NutStep };
inline std::vector<const char*> EnumNames(LudoParticleType) {
  return {"NormalTargetPlace", "HitTargetPlace", "HitNut", "NutStep"};
}

// A particle effect that is used again and again, such as a ring round a square or a burst. It is free for its next use
// while its object is hidden.
class PooledParticleHelper : public Component {
 public:
  LudoParticleType particleType = LudoParticleType::NormalTargetPlace;

  bool IsBeingUsed() const { return GetObject().IsActive(); }
  void Show(Vec3 place);
  void Hide() { GetObject().SetActive(false); }
  // Frees the effect for its next use when it was a burst and has ended.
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
  // Shows dust in the colour of the piece that stepped there.
  void ShowStep(Vec3 place, Color color);

  // Finds a free effect of this kind. If there is none, logs an error and returns the first effect in the list.
  PooledParticleHelper& AvailablePooledParticle(LudoParticleType type);

  static void Describe(Type&) {}
};

}  // namespace veloria
