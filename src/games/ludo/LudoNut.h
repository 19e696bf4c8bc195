#pragma once

#include "engine/Component.h"
#include "engine/animation/Curve.h"
#include "engine/input/Pointer.h"

namespace veloria {

class Animator;
class Model;
class PlatformsColorHelper;

// A piece on the Ludo board. It knows no rules: the board tells it where to go, and hears when it is tapped.
class LudoNut : public Component, public TapHandler {
 public:
  int seat = 0;
  int index = 0;  // the piece's number within its seat

  Curve curve;                      // how high the piece hops, over the time of a hop
  Curve flight;                     // how high a piece flies on its way home after it was hit
  float jumpOnNutHeightOffset = 1;  // how much higher it stands on top of a piece that it passes
  bool isFrozen = false;            // whether the piece was hit and hasn't got over that yet

  Callback<const PointerEvent&> OnInteract;
  Callback<> OnHit;  // told when the piece's attack strikes

  Ref<Animator> anim;  // moves the body, by the states "Ready", "Jump", "Hit", "GetHit" and "Happy"
  Ref<Object> lifted;  // the body, which leaves its shadow when the piece hops
  Ref<Object> ready;   // the ring below a piece that may move
  Ref<Object> touch;   // where a finger reaches the piece
  Ref<Object> target;  // where a finger reaches the place to which the piece would go
  Ref<Model> shell;    // the part of the model that has the seat's colour
  Ref<Model> sign;

  // Makes this one of the pieces of this corner.
  void Init(int seatIndex, int nutIndex, int corner, const PlatformsColorHelper& platform);
  // Sets whether the piece may move, and can be tapped.
  void ToggleInteractable(bool state);
  bool CanMove() const { return canMove_; }
  // Sets the place to which the piece would go; a tap there means this piece, too.
  void SetTargetColliderPlace(Vec3 place);

  void StandAt(Vec3 place);
  // Makes one hop to the next place; if another piece stands there, the hop ends on top of it.
  Routine IEMove(Vec3 place, float seconds, bool isOnNut, bool isFlight = false);

  // Begins an attack on another piece, which counts as frozen until it has recovered from the hit.
  void PrepareHitNut(LudoNut& victim);
  // Called by the piece's animations: at the moment when its attack strikes, and when a piece that was hit has
  // recovered.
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
