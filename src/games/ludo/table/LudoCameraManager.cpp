/*
 * Moves the camera between the phases of a game and turns it when the player drags. A change of
 * phase is recorded at once, while a routine shows it later, so the recorded state can run ahead
 * of the picture. The start of a game queues two such routines, and the second waits for a hold
 * that the first one sets. Drags go a separate way: they change the stored angles and turn the
 * look target.
 */
#include "games/ludo/table/LudoCameraManager.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Window.h"
#include "ui/lists/scrolling/InvisibleSlider.h"

namespace veloria {

VELORIA_COMPONENT(LudoCameraManager)
VELORIA_COMPONENT(ShakeBoardHelper)

void ShakeBoardHelper::StartShake() { GetObject().Get<Animation>().Play(); }

bool ShakeBoardHelper::TryStopShake() {
  Animation& shake = GetObject().Get<Animation>();
  if (!shake.IsPlaying()) return false;
  shake.Rewind();
  shake.Stop();
  return true;
}

void LudoCameraManager::Describe(Type& type) {
  VELORIA_FIELDS(LudoCameraManager, camAnimations, camAnim, camLookTarget, shakeBoardHelper, defaultTargetRot,
                 minTargetRot, maxTargetRot);
  VELORIA_OPTIONAL_FIELDS(LudoCameraManager, camRotateSlider);
}

void LudoCameraManager::Awake() {
  angles_ = defaultTargetRot;
  if (!camRotateSlider) return;
  // Gives the share of the range at which an angle lies: 360 between 330 and 375 gives 2/3, and
  // 360 between 270 and 450 gives 0.5.
  const auto part = [](float angle, float least, float most) { return (angle - least) / (most - least); };
  // Swaps the two axes of the drag: a drag upward tilts the camera, a drag to the side turns it.
  camRotateSlider->InitializeSlider({part(defaultTargetRot.y, minTargetRot.y, maxTargetRot.y),
                                     part(defaultTargetRot.x, minTargetRot.x, maxTargetRot.x)},
                                    [this](Vec2 value) { SetRotateValue({value.x, value.y, -1}); });
}

void LudoCameraManager::ToggleRotateSlider(bool state) {
  if (camRotateSlider) camRotateSlider->SetEnabled(state);
}

void LudoCameraManager::SetCamState(LudoCamState camState, int winnerIndex, bool instant, bool force) {
  if (camState == camState_ && !force) return;
  camState_ = camState;
  StartRoutine(ShowState(camState, winnerIndex, instant));
}

void LudoCameraManager::BeginGame() {
  constexpr bool instant = true, force = true;
  // Forced, because PreStart is also the initial state and would otherwise be skipped as
  // unchanged.
  SetCamState(LudoCamState::PreStart, -1, instant, force);
  SetCamState(LudoCamState::Game, -1, !instant);
}

void LudoCameraManager::JoinGame() {
  constexpr bool instant = true, force = true;
  SetCamState(LudoCamState::Game, -1, instant, force);
}

Routine LudoCameraManager::ShowState(LudoCamState camState, int winnerIndex, bool instant) {
  if (!instant) {
    co_await Until([this] { return !isHeld_; });
    co_await Seconds(5);
  }
  // The clips must follow the order of the enum: Win is 2, so a win of seat 3 plays clip 5. A
  // number past the end plays nothing.
  std::size_t clip = static_cast<std::size_t>(camState);
  if (camState == LudoCamState::Win) {
    if (winnerIndex < 0) co_return;
    clip += static_cast<std::size_t>(winnerIndex);
  }
  if (clip < camAnimations.size()) camAnim->Play(camAnimations[clip]);
  if (camState == LudoCamState::PreStart) co_await HoldUntilBoardIsSeen();
}

Routine LudoCameraManager::HoldUntilBoardIsSeen() {
  constexpr float patience = 10;
  // Set before the first wait, so that the flight to the game view holds back until the board is
  // seen or ten seconds have passed.
  isHeld_ = true;
  co_await NextFrame();
  for (float past = 0; past < patience && Window::Awaits(surface); past += Time::DeltaTime()) {
    // Rewinding in each frame keeps the clip at its start.
    camAnim->Rewind();
    co_await NextFrame();
  }
  isHeld_ = false;
}

void LudoCameraManager::SetRotateValue(Vec3 value) {
  shakeBoardHelper->TryStopShake();
  const auto turn = [](float& angle, float part, float least, float most) {
    // Tested before the clamping, which would turn -1 into 0 and so into the lowest angle.
    if (part == -1) return;
    // Takes the short way round the circle: limits of 350 and 10 give 20 degrees, not -340.
    float way = std::fmod(most - least + 360, 360.0f);
    if (way > 180) way -= 360;
    angle = least + Clamp01(part) * way;
  };
  turn(angles_.x, value.x, minTargetRot.x, maxTargetRot.x);
  turn(angles_.y, value.y, minTargetRot.y, maxTargetRot.y);
  turn(angles_.z, value.z, minTargetRot.z, maxTargetRot.z);
  camLookTarget->SetLocalEuler(angles_);
}

}  // namespace veloria
