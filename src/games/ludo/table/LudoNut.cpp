/*
 * Moves one piece and plays its animations. The object itself slides along the board while its
 * body rises and falls separately above it. A hit involves two pieces: the attacker freezes its
 * victim and starts its own animation, whose callback then sets off the victim's.
 */
#include "games/ludo/table/LudoNut.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animator.h"
#include "engine/space/Model.h"
#include "games/ludo/table/PlatformsColorHelper.h"

namespace veloria {

VELORIA_COMPONENT(LudoNut)

void LudoNut::Describe(Type& type) {
  VELORIA_FIELDS(LudoNut, curve, flight, jumpOnNutHeightOffset, anim, waiting, lifted, ready, touch, target, shell,
                 sign);
  VELORIA_OPERATIONS(LudoNut, HitNut, GetKickedOut);
}

void LudoNut::Init(int seatIndex, int nutIndex, int corner, const PlatformsColorHelper& platform) {
  seat = seatIndex;
  index = nutIndex;
  shell->material = platform.nutMaterial;
  ready->Get<Model>().OwnMaterial().color = Lerp(platform.activeColor, Color(), 0.35f);
  sign->OwnMaterial().texture = Picture::Named("ludo/sign-" + std::to_string(corner));
  ToggleInteractable(false);
  isFrozen = false;
}

void LudoNut::ToggleInteractable(bool state) {
  canMove_ = state;
  ready->SetActive(state);
  touch->SetActive(state);
  // Only switched off here: a piece that may move gets its target area from
  // SetTargetColliderPlace.
  if (!state) target->SetActive(false);
  anim->SetBool("Ready", state);
  waiting->SetLives(state);
}

void LudoNut::SetTargetColliderPlace(Vec3 place) {
  // Kept relative to the piece: from x 2 to x 5 the offset is 3. LudoPieces::Choose adds the
  // piece's place again.
  target->SetLocalPosition(place - GetObject().LocalPosition());
  target->SetActive(true);
}

void LudoNut::StandAt(Vec3 place) {
  GetObject().SetLocalPosition(place);
  lifted->SetLocalPosition({});
}

Routine LudoNut::IEMove(Vec3 place, float seconds, Way way) {
  isFrozen = false;
  const Vec3 from = GetObject().LocalPosition();
  // Starts at the present height, so a piece that stands on another one at height 1 comes down
  // gradually: halfway, 0.5 plus the curve.
  const float low = lifted->LocalPosition().y;
  const float high = way == Way::HopOnNut ? jumpOnNutHeightOffset : 0;
  for (float part = 0; part < 1;) {
    part = std::min(part + Time::DeltaTime() / seconds, 1.0f);
    GetObject().SetLocalPosition(Lerp(from, place, part));
    lifted->SetLocalPosition({0, Lerp(low, high, part) + (way == Way::Flight ? flight : curve).Evaluate(part)});
    co_await NextFrame();
  }
}

void LudoNut::PrepareHitNut(LudoNut& victim) {
  targetedNut_ = victim;
  victim.isFrozen = true;
  SetAnimTrigger("Hit");
}

void LudoNut::HitNut() {
  OnHit.Call();
  if (targetedNut_) targetedNut_->SetAnimTrigger("GetHit");
  // Forgotten after the blow, so that another call without a new PrepareHitNut strikes nobody.
  targetedNut_ = nullptr;
}

void LudoNut::SetAnimTrigger(const std::string& name) { anim->SetTrigger(name); }

void LudoNut::OnTap(const PointerEvent& event) {
  if (canMove_) OnInteract.Call(event);
}

}  // namespace veloria
