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

// Looks at the Ludo board: from afar before a game, from above during it, and round the board for the winner. A drag
// over the slider turns the view a little; then the view swings back by itself.
class LudoCameraManager : public Component {
 public:
  // The camera's movements: before the game, during the game, and then one for each seat that may win.
  std::vector<std::shared_ptr<const Clip>> camAnimations;
  Ref<Animation> camAnim;
  Ref<Object> camLookTarget;  // the pivot that a drag turns
  Ref<InvisibleSlider> camRotateSlider;
  Ref<ShakeBoardHelper> shakeBoardHelper;
  // The angles of the pivot that a drag turns, in degrees: at rest, and the ends of its range.
  Vec3 defaultTargetRot{360, 360, 0};
  Vec3 minTargetRot{330, 270, 0};
  Vec3 maxTargetRot{375, 450, 0};

  // Changes to another view: at once, or after five seconds. Asking for the present view changes nothing, unless it is
  // forced.
  void SetCamState(LudoCamState camState, int winnerIndex, bool instant, bool force);
  LudoCamState CamState() const { return camState_; }
  void ToggleRotateSlider(bool state);
  // Turns the camera's pivot: for each axis 0 is the lower end of its range and 1 the upper one; -1 keeps the angle.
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
