#pragma once

#include <memory>
#include <vector>

#include "engine/Component.h"
#include "engine/animation/Clip.h"

namespace veloria {

class Animation;
class InvisibleSlider;

enum class LudoCamState { PreStart, Game, Win };

// Shakes the Ludo board, unless that would disturb the player.
class ShakeBoardHelper : public Component {
 public:
  void StartShake();
  bool TryStopShake();
  static void Describe(Type&) {}
};

// The camera of the Ludo board: it shows the board from afar before a game, from above during the game, and circles
// round it for the winner. A drag across the screen turns the camera a little; then it swings back by itself.
class LudoCameraManager : public Component {
 public:
  // The camera's animations: before the game, during the game, and then one for each seat that may win.
  std::vector<std::shared_ptr<const Clip>> camAnimations;
  Ref<Animation> camAnim;
  Ref<Object> camLookTarget;  // the point around which a drag turns the camera
  Ref<InvisibleSlider> camRotateSlider;
  Ref<ShakeBoardHelper> shakeBoardHelper;
  // The angles to which a drag can turn the camera, in degrees: at rest, and the ends of the range.
  Vec3 defaultTargetRot{360, 360, 0};
  Vec3 minTargetRot{330, 270, 0};
  Vec3 maxTargetRot{375, 450, 0};

  // Changes to another camera view: at once, or after five seconds. Asking for the current view changes nothing, unless
  // it is forced.
  void SetCamState(LudoCamState camState, int winnerIndex, bool instant, bool force);
  LudoCamState CamState() const { return camState_; }
  void ToggleRotateSlider(bool state);
  // Turns the camera: for each axis 0 is the lower end of its range and 1 the upper one; -1 keeps the angle.
  void SetRotateValue(Vec3 value);
  Vec3 PivotAngles() const { return angles_; }

  void Awake() override;
  static void Describe(Type& type);

 private:
  Routine ShowState(LudoCamState camState, int winnerIndex, bool instant);

  LudoCamState camState_ = LudoCamState::PreStart;
  Vec3 angles_;
};

}  // namespace veloria
