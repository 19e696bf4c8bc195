#pragma once

#include <memory>
#include <vector>

#include "engine/Component.h"
#include "engine/animation/Curve.h"

namespace veloria {

class Model;
struct Material;

// The colours of one corner of the Ludo board. While it is this corner's turn, its lamps light up one after the other
// and its pieces shine.
class PlatformsColorHelper : public Component {
 public:
  Color idleColor;
  Color activeColor;
  float idleToActiveDuration = 0.8f;
  float delayBetweenPlatforms = 0.5f;
  float reverseSpeedMultiplier = 1;
  // How many seconds the pieces of a corner take to change their colour when its turn begins or ends.
  float colorChangeDuration = 0.8f;
  Curve colorLerpCurve;

  // The lamps at this corner of the Ludo board, in the order in which they light up.
  std::vector<Ref<Model>> platforms;
  // The material that all pieces of this corner of the Ludo board share, so that they change colour together.
  std::shared_ptr<Material> nutMaterial;

  void StartDance();
  // Stops the blinking of the corner's lamps. If `interruptIfDancing` is false, the lamps first finish their round.
  void StopDance(bool interruptIfDancing);
  void ToggleAllPlatforms(bool active);
  // Fades the corner's pieces to the colour that they have while it is their turn, or back to the normal one.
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
