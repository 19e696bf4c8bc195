/*
 * Plays animation steps and object moves in endless loops, so that they can be watched. Each loop
 * collects its tests once, when it starts, and holds its routine in a handle. RunTests keeps its
 * position in active_, from which RunMoves takes the length of its pauses.
 */
#include "app/devtools/AnimationTester.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animator.h"
#include "games/ludo/table/LudoNut.h"

namespace veloria {

VELORIA_COMPONENT(AnimationTester)
VELORIA_COMPONENT(AnimationTestObject)
VELORIA_COMPONENT(MoveTestObject)

constexpr auto EnumNames(AnimationTestObject::ParameterType) { return std::array{"Trigger", "Bool", "Int", "Float"}; }

void AnimationTestObject::Describe(Type& type) {
  VELORIA_FIELDS(AnimationTestObject, anim, delayBeforeNext, delayValueClip, parameterType, paramName, paramValue);
}

void AnimationTestObject::Run() {
  switch (parameterType) {
    case ParameterType::Trigger:
      return paramValue > 0 ? anim->SetTrigger(paramName) : anim->ResetTrigger(paramName);
    case ParameterType::Bool:
      return anim->SetBool(paramName, paramValue > 0);
    case ParameterType::Int:
    case ParameterType::Float:
      return;  // the test doesn't set parameters that are numbers, since no animation of the game depends on one
  }
}

void MoveTestObject::Describe(Type& type) {
  VELORIA_FIELDS(MoveTestObject, objectTransform, targetTransform, moveSpeed, changePosition, changeRotation);
}

Routine MoveTestObject::Run() {
  const Vec3 place = objectTransform->Position();
  const Vec3 angles = objectTransform->LocalEuler();
  for (float part = 0; part < 1;) {
    // With a moveSpeed of 2 and frames of 0.1 seconds, each frame adds 0.05, so the move takes
    // about 40 frames. The limit of 1 makes the last step end exactly on the target.
    part = std::min(part + Time::DeltaTime() / moveSpeed, 1.0f);
    // The start is fixed but the target is read in each frame, so a target that moves is still
    // reached.
    if (changePosition) objectTransform->SetPosition(Lerp(place, targetTransform->Position(), part));
    if (changeRotation) objectTransform->SetLocalEuler(Lerp(angles, targetTransform->LocalEuler(), part));
    co_await NextFrame();
  }
}

void AnimationTester::Describe(Type& type) {
  VELORIA_OPERATIONS(AnimationTester, InitializeTester, InitializeMoveTest);
}

void AnimationTester::InitializeTester() {
  // Without this, a second call would leave two loops running that both advance active_.
  tests_.Stop();
  tests_ = StartRoutine(RunTests());
}

void AnimationTester::InitializeMoveTest() {
  moves_.Stop();
  moves_ = StartRoutine(RunMoves());
}

Routine AnimationTester::RunTests() {
  const std::vector<AnimationTestObject*> tests = GetObject().AllBelow<AnimationTestObject>();
  for (active_ = 0; !tests.empty(); active_ = (active_ + 1) % tests.size()) {
    tests[active_]->Run();
    co_await Seconds(tests[active_]->Delay());
  }
}

Routine AnimationTester::RunMoves() {
  const std::vector<AnimationTestObject*> tests = GetObject().AllBelow<AnimationTestObject>();
  const std::vector<MoveTestObject*> moves = GetObject().AllBelow<MoveTestObject>();
  for (std::size_t i = 0; !moves.empty(); i = (i + 1) % moves.size()) {
    // Started and not awaited, so the pause below runs at the same time as the move. A move that
    // is longer than the pause overlaps with the next one.
    moves[i]->StartRoutine(moves[i]->Run());
    // Without animation tests active_ stays 0, which is no valid index into an empty list; the
    // pause is then half a second.
    co_await Seconds(active_ < tests.size() ? tests[active_]->Delay() : 0.5f);
  }
}

// The parameters are taken by value because a coroutine goes on after the call has returned, when
// references to the caller's variables might dangle.
Routine AnimationTester::IEPlayNut(Ref<LudoNut> ludoNut, Vec3 target, Ref<LudoNut> enemyNut, Vec3 enemyOutPlace) {
  constexpr float hop = 0.15f;
  co_await Seconds(0.1f);
  if (enemyNut) {
    ludoNut->PrepareHitNut(*enemyNut);
    co_await SecondsOr(3, [enemyNut] { return !enemyNut->isFrozen; });
    co_await enemyNut->IEMove(enemyOutPlace, hop, LudoNut::Way::Flight);
  }
  co_await ludoNut->IEMove(target, hop);
  co_await Seconds(0.1f);
}

}  // namespace veloria
