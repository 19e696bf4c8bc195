/*
 * Lights the lamps and pieces of one board corner by fading the colours of their materials.
 * StartDance runs Dance, which lights the lamps in order and darkens them again until canDance_ is
 * cleared. The lamps and the pieces have separate routines, so one can stop without the other.
 */
#include "games/ludo/table/PlatformsColorHelper.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/DecorationPace.h"
#include "engine/platform/Motion.h"
#include "engine/space/Model.h"

namespace veloria {

VELORIA_COMPONENT(PlatformsColorHelper)

void PlatformsColorHelper::Describe(Type& type) {
  VELORIA_FIELDS(PlatformsColorHelper, idleColor, activeColor, idleToActiveDuration, delayBetweenPlatforms,
                 reverseSpeedMultiplier, colorChangeDuration, colorLerpCurve);
}

Routine PlatformsColorHelper::Fade(std::shared_ptr<Material> material, Color from, Color to, float duration) {
  for (float part = 0; part < 1;) {
    part += DecorationPace::Step() / duration;
    // Sets the exact target at the end, whatever the curve yields. With a duration of 0.8 and
    // steps of 0.02, each frame adds 0.025, which makes about 40 frames.
    material->color = part < 1 ? Lerp(from, to, colorLerpCurve.Evaluate(part)) : to;
    co_await NextFrame();
  }
}

Routine PlatformsColorHelper::Dance() {
  // Checked only between rounds, so clearing canDance_ lets the lamps finish and go dark.
  while (canDance_) {
    for (const Ref<Model>& lamp : platforms) lamp->material->color = idleColor;
    for (const Ref<Model>& lamp : platforms) {
      co_await Fade(lamp->material, idleColor, activeColor, idleToActiveDuration);
      co_await Seconds(delayBetweenPlatforms);
    }
    // While nobody touches the game, the lamps stay lit, so that they still tell whose turn it is.
    co_await While([this] { return canDance_ && DecorationPace::IsAtRest(); });
    for (const Ref<Model>& lamp : platforms) {
      co_await Fade(lamp->material, activeColor, idleColor, idleToActiveDuration / reverseSpeedMultiplier);
      co_await Seconds(delayBetweenPlatforms);
    }
  }
}

void PlatformsColorHelper::StartDance() {
  // For those who want less motion the lamps are simply lit, and still tell whose turn it is.
  if (Motion::isReduced) return ToggleAllPlatforms(true);
  // Does nothing if the dance is on. If an earlier one is just finishing its last round, that is
  // stopped and a new one starts.
  if (std::exchange(canDance_, true)) return;
  DecorationPace::Wake();
  changeColor_.Stop();
  changeColor_ = StartRoutine(Dance());
}

void PlatformsColorHelper::StopDance(bool interruptIfDancing) {
  // With reduced motion no routine runs that could darken the lamps later, so it must happen here.
  if (!canDance_ || interruptIfDancing || Motion::isReduced) ToggleAllPlatforms(false);
  canDance_ = false;
}

void PlatformsColorHelper::ToggleAllPlatforms(bool active) {
  changeColor_.Stop();
  canDance_ = active;
  for (const Ref<Model>& lamp : platforms) lamp->material->color = active ? activeColor : idleColor;
}

void PlatformsColorHelper::LightNuts(bool active) {
  const Color target = active ? activeColor : idleColor;
  lightNuts_.Stop();
  if (!nutMaterial || nutMaterial->color == target) return;
  if (IsShown()) {
    // Starts from the present colour, so a fade that is reversed halfway does not jump.
    lightNuts_ = StartRoutine(Fade(nutMaterial, nutMaterial->color, target, colorChangeDuration));
  } else {
    nutMaterial->color = target;
  }
}

}  // namespace veloria
