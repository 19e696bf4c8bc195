#pragma once

#include <vector>

#include "engine/animation/Curve.h"
#include "engine/input/Pointer.h"
#include "ui/scroll/ScrollBarHelper.h"

namespace veloria {

// Makes a scrolling view a snapping list: once the player lets go, one child glides to the snap point. Children are
// drawn smaller the farther they are from that point, and the list remembers the chosen one while its panel is closed.
// Distances are canvas units.
class SnapScrollHelper : public Component, public ShiftingKeys, public TapHandler {
 public:
  enum class ScrollType { Vertical, Horizontal };

  Ref<ScrollBarHelper> scrollRect;
  ScrollType scrollType = ScrollType::Horizontal;
  bool snappingEnabled = false;
  float snapSpeedMultiplier = 3;    // a glide takes one second divided by this number
  float stopScrollVelocity = 1000;  // a released list that moves more slowly than this is caught at once
  float stopScrollVerticalVelocity = 0;
  float stopScrollMaxWait = 0.3f;  // every other released list is caught after this time
  Curve snapCurve;
  Ref<Object> snapToObject;
  float initialSnapSpeed = 2;  // the speed, in units a second, of a scroll that code asks for
  Curve initialSnapCurve;
  bool initialScrollDone = false;
  bool changeSize = false;
  Vec3 minSize{0.6f, 0.6f, 0.6f};
  Vec3 maxSize{1, 1, 1};
  float minDistance = 10;
  float maxDistance = 100;
  float snapSoundDistance = 0.4f;  // a child nearer to the snap point than this is the present one
  float minSnapDistance = 4;       // another child nearer than this is preferred to the present one
  int index = 0;                   // the slot of SnapScrollManager that remembers the present child

  // The children that the content showed when they were last collected.
  std::vector<Ref<Object>> children;
  Event<> opening;    // the remembered child is about to be shown
  Event<> onSnapped;  // another child has become the present one
  Event<int> closestSnapPositionChanged;
  Event<const std::vector<Ref<Object>>&> onChildrenInitialized;
  Event<Ref<Object>> onSnappedToTarget;  // a child was chosen by a drag

  // Scrolls to the item that was chosen when the list was last open.
  void Reopen();
  // Collects the children anew and puts the present one on the snap point.
  void UpdateChildren();
  // Lets a child glide to the snap point. A scroll that code asks for (`autoSnap` false) runs once, until GoToMap
  // allows another one.
  void ScrollTo(Ref<Object> target, bool autoSnap, bool hasDelay, bool isFirstMap);
  // Scrolls to the child with this number, or to the first one when there is no such child. Start this as a routine.
  Routine GoToMap(int childIndex, bool canSnap);
  void TrySnapChild();
  void CheckSize();
  float DistanceFromSnapTarget(const Object& child) const;
  int ActiveIndex() const { return lastActiveIndex_; }

  // Brings an item beside the present one into its place when it is tapped.
  void OnTap(const PointerEvent& event) override;
  // Moves a tap along with the item that was tapped, since nobody can aim exactly at an item that still glides.
  std::optional<Vec2> Follow(Vec2 place) const override;

  void Awake() override;
  void OnEnable() override { Reopen(); }
  void Start() override;
  static void Describe(Type& type);

 private:
  bool IsHorizontal() const { return scrollType == ScrollType::Horizontal; }
  void CollectChildren();
  // The number of the present child, or of the first one when the present one has gone.
  int PresentChild();
  void CheckIndex();
  void MoveContentTo(Vec2 place);
  // The position of the content at which this child is on the snap point.
  Vec2 PlaceFor(const Object& child) const;
  // Scrolls the list by the mouse wheel; several notches add up while the items still glide.
  void GoOn(int entries);
  void StopGlides();
  Routine WaitAndSnap();
  void SnapTo(const Ref<Object>& target);
  Routine Glide(Ref<Object> target, bool autoSnap, bool hasDelay);

  int lastActiveIndex_ = 0;
  Ref<Object> aim_;  // the child to which the present glide leads
  RoutineHandle snapping_;
  RoutineHandle gliding_;
};

}  // namespace veloria
