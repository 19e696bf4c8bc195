/*
 * Plays the throws and handovers of the die and keeps its number and rotation in step. A throw
 * first stores the number and starts the animation, which then calls back to turn the model to
 * that number. A handover waits for the die to shrink, changes number and look, and lets it grow
 * again. Gradual and instant turns share one stored rotation, so each turn starts from where the
 * model stands.
 */
#include "games/ludo/table/DiceBoardHelper.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Particles.h"
#include "games/rules/Pauses.h"
#include "player/cosmetics/DieModel.h"

namespace veloria {

VELORIA_COMPONENT(DiceBoardHelper)

void DiceBoardHelper::Describe(Type& type) {
  VELORIA_FIELDS(DiceBoardHelper, touch, diceParticle, waiting, doubleDiceParticle, model, diceAnim,
                 diceRotateDuration);
  VELORIA_OPERATIONS(DiceBoardHelper, StartDiceModelRotation);
}

Vec3 DiceBoardHelper::FaceAngles(int number) {
  constexpr Vec3 angles[] = {{0, 0, 90}, {0, 90, -90}, {270, 90, 0}, {90, 270, 0}, {0, 90, 90}, {0, 180, 270}};
  // Numbers outside 1 to 6, such as the initial 0, get the zero rotation instead of an index
  // outside the table.
  return number >= 1 && number <= 6 ? angles[number - 1] : Vec3();
}

void DiceBoardHelper::ToggleDiceTouch(bool state) {
  touch->SetActive(state);
  diceParticle->SetActive(state);
  waiting->SetLives(state);
}

Routine DiceBoardHelper::RollDice(int number) {
  // Stored before the trigger, because StartDiceModelRotation gets no argument and reads the
  // number from here.
  diceNumber = number;
  diceAnim->SetTrigger("Roll");
  rolling.Invoke();
  co_await Seconds(rules::pauses::dieRolls);
}

void DiceBoardHelper::InstantlyRotateDice(int number) {
  ToggleDiceTouch(false);
  // A turn still under way would overwrite the new angles in its next frame.
  turning_.Stop();
  diceNumber = number;
  angles_ = FaceAngles(number);
  model->GetObject().SetLocalEuler(angles_);
}

void DiceBoardHelper::StartDiceModelRotation() {
  turning_.Stop();
  turning_ = StartRoutine(Turn(FaceAngles(diceNumber)));
}

Routine DiceBoardHelper::Turn(Vec3 angles) {
  const Vec3 from = angles_;
  for (float part = 0; part < 1;) {
    part = std::min(part + Time::DeltaTime() / diceRotateDuration, 1.0f);
    angles_ = Lerp(from, angles, part);
    model->GetObject().SetLocalEuler(angles_);
    co_await NextFrame();
  }
}

Routine DiceBoardHelper::RefreshDice(std::function<void()> onShrunk) {
  diceAnim->SetTrigger("Refresh");
  // Waits for the shrinking to begin; without this, the next wait could end before it had started.
  co_await Until([this] { return diceAnim->IsIn("shrink"); });
  co_await While([this] { return diceAnim->IsIn("shrink"); });
  InstantlyRotateDice(World::Get().random.Range(1, 7));
  if (onShrunk) onShrunk();
  co_await While([this] { return diceAnim->IsIn("grow"); });
}

void DiceBoardHelper::DoubleDice() { doubleDiceParticle->Play(); }

void DiceBoardHelper::SetDice(int diceId, const std::vector<Color>& particleColors) {
  // With fewer than two colours the sparks keep their present ones, but the die still changes its
  // look.
  if (particleColors.size() > 1) {
    doubleDiceParticle->colors = {particleColors[0], particleColors[1]};
    doubleDiceParticle->mixesColors = true;
  }
  model->Wear(diceId);
}

}  // namespace veloria
