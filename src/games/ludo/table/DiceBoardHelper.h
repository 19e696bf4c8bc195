#pragma once

#include <functional>
#include <vector>

#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"

namespace veloria {

class Animation;
class Animator;
class DieModel;
class Particles;

// The die in the middle of the Ludo board. It shows the numbers it is told to, and tells when it is tapped.
class DiceBoardHelper : public Component, public TapHandler {
 public:
  Event<> OnInteract;
  Event<> rolling;  // raised when the die is thrown, so that the sound of a rolling die can be played

  Ref<Object> touch;
  Ref<Object> diceParticle;           // the light below the die that invites the player to tap the die
  Ref<Animation> waiting;             // lets the die hop while it waits for a tap
  Ref<Particles> doubleDiceParticle;  // the burst of sparks on a six
  Ref<DieModel> model;                // the 3D model of the die, which turns to show the number
  Ref<Animator> diceAnim;             // plays the die's animations, which are called "Roll" and "Refresh"
  float diceRotateDuration = 0.3f;
  int diceNumber = 0;

  void ToggleDiceTouch(bool state);
  // Lets the die tumble for a second and shows the number.
  Routine RollDice(int number);
  // Shows a number without a throw.
  void InstantlyRotateDice(int number);
  // Turns the die to the number that was rolled. Called by the animation of the throw at the right moment.
  void StartDiceModelRotation();
  // Lets the die shrink, change its look and grow again when the turn passes to another player.
  Routine RefreshDice(std::function<void()> onShrunk);
  void DoubleDice();
  // Changes the look of the die to the one with this id. The sparks that fly at a six get colours between the first two
  // of `particleColors`.
  void SetDice(int diceId, const std::vector<Color>& particleColors);

  // The rotation at which the die's model shows a number.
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
