#pragma once

#include "engine/Component.h"
#include "engine/animation/Curve.h"
#include "engine/input/Pointer.h"

namespace veloria {

class Animator;
class Model;
class PlatformsColorHelper;

// A piece on the Ludo board. It knows no rules: the board tells it where to go, and hears its taps.
class LudoNut : public Component, public TapHandler {
 public:
  int seat = 0;
  int index = 0;  // within its seat

  Curve curve;                      // how high it hops, over the time of a hop
  Curve flight;                     // the same for the way home of a piece that was hit
  float jumpOnNutHeightOffset = 1;  // how much higher it stands on a piece that it passes
  bool isFrozen = false;            // it was hit, and hasn't got over it yet

  Callback<const PointerEvent&> OnInteract;
  Callback<> OnHit;  // its attack strikes

  Ref<Animator> anim;  // moves the body: "Ready", "Jump", "Hit", "GetHit", "Happy"
  Ref<Object> lifted;  // the body, which leaves its shadow when it hops
  Ref<Object> ready;   // the ring below a piece that may move
  Ref<Object> touch;   // where a finger reaches it
  Ref<Object> target;  // the same on the place where it would go
  Ref<Model> shell;    // what has the seat's colour
  Ref<Model> sign;

  // Makes it one of this corner's pieces.
  void Init(int seatIndex, int nutIndex, int corner, const PlatformsColorHelper& platform);
  // Whether it may move, and can be touched.
  void ToggleInteractable(bool state);
  bool CanMove() const { return canMove_; }
  // A touch there means this piece too.
  void SetTargetColliderPlace(Vec3 place);

  void StandAt(Vec3 place);
  // One hop, onto a piece that it passes if need be.
  Routine IEMove(Vec3 place, float seconds, bool isOnNut, bool isFlight = false);

  // Begins an attack; the victim is frozen until it has got over it.
  void PrepareHitNut(LudoNut& victim);
  // The moment of its attack at which it strikes, and that at which a victim has got over it: told by the clips.
  void HitNut();
  void GetKickedOut() { isFrozen = false; }
  void SetAnimTrigger(const std::string& name);

  void OnTap(const PointerEvent& event) override;
  static void Describe(Type& type);

 private:
  bool canMove_ = false;
  Ref<LudoNut> targetedNut_;
};

}  // namespace veloria
