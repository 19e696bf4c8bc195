#pragma once

#include <memory>
#include <vector>

#include "engine/Component.h"
#include "engine/animation/Clip.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Animation;
class InvisibleSlider;

enum class LudoCamState { PreStart, Game, Win };

// Shakes the Ludo board, for example when a piece is hit. The shaking ends as soon as the player turns the camera.
class ShakeBoardHelper : public Component {
 public:
  void StartShake();
  bool TryStopShake();
};

// The camera of the Ludo board: it shows the board from afar before a game, from above during the game, and circles
// round it for the winner. A drag across the screen turns the camera a little; then it swings back by itself.
class LudoCameraManager : public Component {
 public:
  // The camera's animations: before the game, during the game, and then one for each seat that may win.
  std::vector<std::shared_ptr<const Clip>> camAnimations;
  Ref<Animation> camAnim;
  Ref<Object> camLookTarget;  // the point around which the camera turns when the player drags
  Ref<InvisibleSlider> camRotateSlider;
  Ref<ShakeBoardHelper> shakeBoardHelper;
  Picture surface;  // that of the board, which may still be being rendered
  // The camera's angles in degrees: first those at which it rests, then the lowest and the highest ones to which the
  // player can turn it.
  Vec3 defaultTargetRot{360, 360, 0};
  Vec3 minTargetRot{330, 270, 0};
  Vec3 maxTargetRot{375, 450, 0};

  // Moves the camera to the view for another phase of the game, at once or after five seconds. If the camera already
  // has this view, nothing happens, unless `force` is set.
  void SetCamState(LudoCamState camState, int winnerIndex, bool instant, bool force = false);
  // Shows the board from afar, and approaches for a new game.
  void BeginGame();
  // Shows a game that is already going on.
  void JoinGame();
  LudoCamState CamState() const { return camState_; }
  void ToggleRotateSlider(bool state);
  // Turns the camera. For each axis, 0 stands for the lowest possible angle and 1 for the highest one. -1 leaves the
  // angle as it is.
  void SetRotateValue(Vec3 value);
  Vec3 PivotAngles() const { return angles_; }

  void Awake() override;
  static void Describe(Type& type);

 private:
  Routine ShowState(LudoCamState camState, int winnerIndex, bool instant);
  // A phone may still be rendering the board when its table opens. The camera then waits with its flight to the board.
  Routine HoldUntilBoardIsSeen();

  LudoCamState camState_ = LudoCamState::PreStart;
  bool isHeld_ = false;
  Vec3 angles_;
};

}  // namespace veloria
