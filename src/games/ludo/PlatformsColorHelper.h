#pragma once

#include <memory>
#include <vector>

#include "engine/Component.h"
#include "engine/animation/Curve.h"

namespace veloria {

class Model;
struct Material;

// The colours of one corner of the Ludo board. Its lamps light up one after the other while it has the turn, and its
// pieces shine then.
class PlatformsColorHelper : public Component {
 public:
  Color idleColor;
  Color activeColor;
  float idleToActiveDuration = 0.8f;
  float delayBetweenPlatforms = 0.5f;
  float reverseSpeedMultiplier = 1;
  float colorChangeDuration = 0.8f;  // of the pieces
  Curve colorLerpCurve;

  std::vector<Ref<Model>> platforms;      // the lamps, in the order in which they light up
  std::shared_ptr<Material> nutMaterial;  // what its pieces are made of, all of them together

  void StartDance();
  // A dance that isn't interrupted ends its round first.
  void StopDance(bool interruptIfDancing);
  void ToggleAllPlatforms(bool active);
  // Fades the pieces to the active colour, or back.
  void LightNuts(bool active);

  static void Describe(Type& type);

 private:
  Routine Dance();
  Routine Fade(std::shared_ptr<Material> material, Color from, Color to, float duration);

  bool canDance_ = false;
  RoutineHandle changeColor_;
  RoutineHandle lightNuts_;
};

}  // namespace veloria
