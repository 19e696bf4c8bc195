/*
 * Shows short particle effects on the board by reusing objects that already exist below the
 * manager. The manager looks for an unused effect of the wanted type and has it shown at a place,
 * and each effect hides itself when its particles are over. Marks on target squares can also be
 * hidden all at once.
 */
#include "games/ludo/table/PooledParticleManager.h"

#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/draw/Particles.h"
#include "engine/space/Model.h"

namespace veloria {

VELORIA_COMPONENT(PooledParticleHelper)
VELORIA_COMPONENT(PooledParticleManager)

void PooledParticleHelper::Describe(Type& type) { VELORIA_FIELDS(PooledParticleHelper, particleType); }

void PooledParticleHelper::Show(Vec3 place) {
  GetObject().SetActive(false);
  // Moved while hidden, so that the effect starts afresh at its new place.
  GetObject().SetLocalPosition(place);
  GetObject().SetActive(true);  // hiding and showing the object makes its particle effect start again
}

void PooledParticleHelper::Update() {
  const Particles* particles = GetObject().Find<Particles>();
  if (particles && particles->IsOver()) Hide();
}

PooledParticleHelper& PooledParticleManager::AvailablePooledParticle(LudoParticleType type) {
  const std::vector<PooledParticleHelper*> all = GetObject().AllBelow<PooledParticleHelper>();
  for (PooledParticleHelper* effect : all) {
    if (effect->particleType == type && !effect->IsBeingUsed()) return *effect;
  }
  log::Error("ClassicLudoUIHelper.ActivateTargetablePlaceParticle: No targetable place particle is available for " +
             std::string(EnumNames(type)[static_cast<std::size_t>(type)]));
  // When all are in use, the first effect is taken whatever its type, which cuts it short. There
  // must be at least one, or at() throws.
  return *all.at(0);
}

void PooledParticleManager::ActivateTargetablePlaceParticle(Vec3 place, bool targetIsHit) {
  const auto type = targetIsHit ? LudoParticleType::HitTargetPlace : LudoParticleType::NormalTargetPlace;
  for (const PooledParticleHelper* effect : GetObject().AllBelow<PooledParticleHelper>()) {
    const bool isMarked = effect->particleType == type && effect->IsBeingUsed();
    // A square that already has this mark keeps it running: a distance of 0.05 counts as the same
    // place, 0.2 does not.
    if (isMarked && (effect->GetObject().LocalPosition() - place).Length() < 0.1f) return;
  }
  AvailablePooledParticle(type).Show(place);
}

void PooledParticleManager::DisableAllTargetablePlacesParticles() {
  for (PooledParticleHelper* effect : GetObject().AllBelow<PooledParticleHelper>()) {
    // Relies on the order of LudoParticleType: types after HitTargetPlace, such as steps, must run
    // on.
    if (effect->particleType <= LudoParticleType::HitTargetPlace) effect->Hide();
  }
}

void PooledParticleManager::ShowStep(Vec3 place, Color color) {
  PooledParticleHelper& effect = AvailablePooledParticle(LudoParticleType::NutStep);
  // Coloured before it is shown. Every effect that can be returned here needs a Model below it.
  effect.GetObject().FindBelow<Model>()->OwnMaterial().color = color;
  effect.Show(place);
}

}  // namespace veloria
