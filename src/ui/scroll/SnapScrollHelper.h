#pragma once

#include <vector>

#include "engine/animation/Curve.h"
#include "engine/input/Pointer.h"
#include "ui/scroll/ScrollBarHelper.h"

namespace veloria {

// Makes a scroll view a snapping list: when the player lets go, one item glides to a fixed point, the snap point. Items
// are drawn smaller the farther they are from that point. The list remembers the chosen item while its panel is closed.
// Distances are in canvas units.
class SnapScrollHelper : public Component, public ShiftingKeys, public TapHandler {
 public:
  enum class ScrollType { Vertical, Horizontal };

  Ref<ScrollBarHelper> scrollRect;
  ScrollType scrollType = ScrollType::Horizontal;
  bool snappingEnabled = false;
  // The speed at which an item glides to the snap point: the movement takes one second divided by this number.
  float snapSpeedMultiplier = 3;
  // Once the list moves more slowly than this after a drag, an item begins to glide to the snap point.
  float stopScrollVelocity = 1000;
  float stopScrollVerticalVelocity = 0;
  // The longest time in seconds that the list goes on moving after a drag, before an item glides to the snap point.
  float stopScrollMaxWait = 0.3f;
  Curve snapCurve;
  Ref<Object> snapToObject;
  float initialSnapSpeed = 2;  // the speed of a scroll that code has started, in units per second
  Curve initialSnapCurve;
  bool initialScrollDone = false;
  bool changeSize = false;
  Vec3 minSize{0.6f, 0.6f, 0.6f};
  Vec3 maxSize{1, 1, 1};
  float minDistance = 10;
  float maxDistance = 100;
  float snapSoundDistance = 0.4f;  // an item counts as chosen when it is nearer to the snap point than this
  float minSnapDistance = 4;       // another item replaces the chosen one when it is nearer to the snap point than this
  int index = 0;                   // the number under which SnapScrollManager remembers this list's chosen item

  // The items of the list that were visible when they were last collected.
  std::vector<Ref<Object>> children;
  Event<> opening;    // raised before the list shows the item that was chosen last time
  Event<> onSnapped;  // raised when another item of the list was chosen
  Event<int> closestSnapPositionChanged;
  Event<const std::vector<Ref<Object>>&> onChildrenInitialized;
  Event<Ref<Object>> onSnappedToTarget;  // raised when the player has chosen an item by dragging the list

  // Scrolls to the item that was chosen when the list was last open.
  void Reopen();
  // Collects the list's items again, and moves the chosen one to the snap point.
  void UpdateChildren();
  // Lets an item glide to the snap point. A scroll that code has started (`autoSnap` is false) runs only once, until
  // `GoToMap` allows another one.
  void ScrollTo(Ref<Object> target, bool autoSnap, bool hasDelay, bool isFirstMap);
  // Scrolls to the item with this number, or to the first one if there is no such item. Must be started as a routine.
  Routine GoToMap(int childIndex, bool canSnap);
  void TrySnapChild();
  void CheckSize();
  float DistanceFromSnapTarget(const Object& child) const;
  int ActiveIndex() const { return lastActiveIndex_; }

  // Chooses an item beside the present one when the player taps it.
  void OnTap(const PointerEvent& event) override;
  // Handles a tap on an item that is still gliding: the tap counts for the item that was under the finger when it
  // touched the screen.
  std::optional<Vec2> Follow(Vec2 place) const override;

  void Awake() override;
  void OnEnable() override { Reopen(); }
  void Start() override;
  static void Describe(Type& type);

 private:
  bool IsHorizontal() const { return scrollType == ScrollType::Horizontal; }
  void CollectChildren();
  // The number of the chosen item, or of the first one if the chosen item no longer exists.
  int PresentChild();
  void CheckIndex();
  void MoveContentTo(Vec2 place);
  // How far the list must be scrolled to bring this item to the snap point.
  Vec2 PlaceFor(const Object& child) const;
  // Scrolls the list by the mouse wheel. If the wheel is turned further while the items still glide, the steps add up.
  void GoOn(int entries);
  void StopGlides();
  Routine WaitAndSnap();
  void SnapTo(const Ref<Object>& target);
  Routine Glide(Ref<Object> target, bool autoSnap, bool hasDelay);

  int lastActiveIndex_ = 0;
  Ref<Object> aim_;  // the item that is gliding to the snap point
  RoutineHandle snapping_;
  RoutineHandle gliding_;
};

}  // namespace veloria
