#pragma once

#include <functional>
#include <vector>

#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"

namespace veloria {

class Animator;
class DieModel;
class Particles;

// The die in the middle of the Ludo board. It shows what it is told, and tells when it is tapped.
class DiceBoardHelper : public Component, public TapHandler {
 public:
  Event<> OnInteract;
  Event<> rolling;  // it was thrown, and can be heard

  Ref<Object> touch;
  Ref<Object> diceParticle;           // invites to tap
  Ref<Particles> doubleDiceParticle;  // the burst on a six
  Ref<DieModel> model;                // turns to show its number
  Ref<Animator> diceAnim;             // "Roll" and "Refresh"
  float diceRotateDuration = 0.3f;
  int diceNumber = 0;

  void ToggleDiceTouch(bool state);
  // Tumbles for a second and shows the number.
  Routine RollDice(int number);
  // Shows a number without a throw.
  void InstantlyRotateDice(int number);
  // Turns to the number that was rolled: told by the clip of the throw.
  void StartDiceModelRotation();
  // Shrinks, changes its look, and grows again: between two turns.
  Routine RefreshDice(std::function<void()> onShrunk);
  void DoubleDice();
  // Dresses it; sparks take colours between the first two.
  void SetDice(int diceId, const std::vector<Color>& particleColors);

  // How the model is turned to show a number.
  static Vec3 FaceAngles(int number);

  void Awake() override { ToggleDiceTouch(false); }
  void OnTap(const PointerEvent& event) override { OnInteract.Invoke(); }
  static void Describe(Type& type);

 private:
  Routine Turn(Vec3 angles);

  Vec3 angles_;
  RoutineHandle turning_;
};

}  // namespace veloria
