#pragma once

#include "engine/Component.h"
#include "engine/animation/Curve.h"
#include "engine/input/Pointer.h"

namespace veloria {

class Animation;
class Animator;
class Model;
class PlatformsColorHelper;

// A piece on the Ludo board. It knows no rules: the board tells the piece where to go, and is told when the piece is
// tapped.
class LudoNut : public Component, public TapHandler {
 public:
  int seat = 0;
  int index = 0;  // the piece's number among the pieces of the same player

  Curve curve;                      // the height of the piece during one hop, as a curve over time
  Curve flight;                     // the height of a piece while it flies to its starting place, as a curve over time
  float jumpOnNutHeightOffset = 1;  // how much higher a piece stands if it has hopped on top of another piece
  // Whether an opponent's piece hits this one, which has to stay until it is struck.
  bool isFrozen = false;

  Callback<const PointerEvent&> OnInteract;
  Callback<> OnHit;  // called at the moment when this piece hits an opponent's piece

  Ref<Animator> anim;  // plays the piece's animations, which are called "Ready", "Jump", "Hit", "GetHit" and "Happy"
  Ref<Animation> waiting;  // lets the piece hop while the player may choose it
  Ref<Object> lifted;      // the piece's body, which rises above its shadow when the piece hops
  Ref<Object> ready;       // the ring that is shown below a piece that may move
  Ref<Object> touch;       // the area in which a tap selects the piece
  Ref<Object> target;      // the area at the piece's destination in which a tap selects the piece
  Ref<Model> shell;        // the part of the piece's model that has the colour of its player
  Ref<Model> sign;

  // Prepares a new piece: sets the player to whom it belongs, its number, and the colours of its corner of the board.
  void Init(int seatIndex, int nutIndex, int corner, const PlatformsColorHelper& platform);
  // Sets whether the piece may move, and can be tapped.
  void ToggleInteractable(bool state);
  bool CanMove() const { return canMove_; }
  // Sets the square to which the piece can move. The player can then also tap this square to select the piece.
  void SetTargetColliderPlace(Vec3 place);

  void StandAt(Vec3 place);
  // How a piece moves: to the next square, onto a piece that stands there, or in one go to its starting place.
  enum class Way { Hop, HopOnNut, Flight };
  Routine IEMove(Vec3 place, float seconds, Way way = Way::Hop);

  // Begins the animation in which this piece hits an opponent's piece. `victim` can't move until it is struck.
  void PrepareHitNut(LudoNut& victim);
  // The piece's animations call these two functions: `HitNut` when the piece strikes another one, and `GetKickedOut`
  // when a piece that was hit may fly home.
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
