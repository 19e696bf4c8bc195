#pragma once

#include "engine/Component.h"
#include "engine/animation/Clip.h"

namespace veloria {

class Animator;
class LudoNut;

// One step of an animation test: sets a parameter of an animated object, which starts one of its animations.
class AnimationTestObject : public Component {
 public:
  enum class ParameterType { Trigger, Bool, Int, Float };

  Ref<Animator> anim;
  float delayBeforeNext = 0.5f;
  // If a clip is given here, the next step begins after the length of this clip, and not after `delayBeforeNext`.
  std::shared_ptr<const Clip> delayValueClip;
  ParameterType parameterType = ParameterType::Trigger;
  std::string paramName;
  // The value to which the step sets the parameter; for triggers and switches, anything above 0 means "on".
  float paramValue = 0;

  void Run();
  float Delay() const { return delayValueClip ? delayValueClip->length : delayBeforeNext; }
  static void Describe(Type& type);
};

// One object that an AnimationTester moves to the position of another object.
class MoveTestObject : public Component {
 public:
  Ref<Object> objectTransform;
  Ref<Object> targetTransform;
  float moveSpeed = 1;  // how many seconds the tested object takes to move to its target
  bool changePosition = true;
  bool changeRotation = false;

  Routine Run();
  static void Describe(Type& type);
};

// Tries out animations: runs all tests that lie below its object one after the other, again and again.
class AnimationTester : public Component {
 public:
  void InitializeTester();
  // Runs all tests that move an object, one after the other. The pauses between them are those of the animation test
  // that runs at the same time.
  void InitializeMoveTest();
  void RunTestObject(AnimationTestObject& test) { test.Run(); }

  // Tests the animation of a piece that hits an opponent's piece: the opponent's piece flies to `enemyOutPlace`, then
  // the attacking piece moves to `target`.
  Routine IEPlayNut(Ref<LudoNut> ludoNut, Vec3 target, Ref<LudoNut> enemyNut, Vec3 enemyOutPlace);

  void OnEnable() override { InitializeTester(); }
  static void Describe(Type& type);

 private:
  Routine RunTests();
  Routine RunMoves();

  std::size_t active_ = 0;
  RoutineHandle tests_;
  RoutineHandle moves_;
};

}  // namespace veloria
