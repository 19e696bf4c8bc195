#pragma once

#include <vector>

#include "engine/animation/Curve.h"
#include "engine/input/Pointer.h"
#include "ui/lists/scrolling/ScrollBarHelper.h"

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
  // When the player lets go of the list, one item glides to the fixed place for the chosen item. This takes one second
  // divided by this number.
  float snapSpeedMultiplier = 3;
  // Once the list moves more slowly than this after a drag, one of its items glides to the fixed place for the chosen
  // item.
  float stopScrollVelocity = 1000;
  float stopScrollVerticalVelocity = 0;
  // For how many seconds at most the list goes on moving after a drag, before one of its items glides to the fixed
  // place for the chosen item.
  float stopScrollMaxWait = 0.3f;
  Curve snapCurve;
  Ref<Object> snapToObject;
  // How fast the list moves when the program scrolls it instead of the player, in canvas units per second.
  float initialSnapSpeed = 2;
  Curve initialSnapCurve;
  bool initialScrollDone = false;
  bool changeSize = false;
  Vec3 minSize{0.6f, 0.6f, 0.6f};
  Vec3 maxSize{1, 1, 1};
  float minDistance = 10;
  float maxDistance = 100;
  // An item becomes the chosen one when it comes nearer than this to the list's snap point, a fixed place on the
  // screen.
  float snapSoundDistance = 0.4f;
  // After a drag, an item beside the chosen one is chosen instead if it is nearer than this to the list's snap point, a
  // fixed place on the screen.
  float minSnapDistance = 4;
  int index = 0;  // the number under which SnapScrollManager remembers which item of this list is the chosen one

  // The visible items of the list, as `UpdateChildren` last found them.
  std::vector<Ref<Object>> children;
  Event<> opening;    // event: the list opens, and is about to scroll to the item that was chosen last time
  Event<> onSnapped;  // event: another item of the scrolling list has become the chosen one
  Event<int> closestSnapPositionChanged;
  Event<const std::vector<Ref<Object>>&> onChildrenInitialized;
  // Event: the player has moved the list, and one of its items begins to glide to the fixed place for the chosen item.
  Event<Ref<Object>> onSnappedToTarget;

  // Scrolls to the item that was chosen when the list was last open.
  void Reopen();
  // Finds the list's visible items again after some were added, removed or hidden, and moves the chosen one to its
  // fixed place.
  void UpdateChildren();
  // Scrolls the list until this item is at the fixed place for the chosen item. If `autoSnap` is true, this always
  // takes the same time; otherwise the list moves at a fixed speed.
  void ScrollTo(Ref<Object> target, bool autoSnap, bool hasDelay = false, bool isFirstMap = false);
  // Scrolls to the item with this number, or to the first one if there is no such item.
  Routine GoToMap(int childIndex, bool canSnap);
  void TrySnapChild();
  void CheckSize();
  float DistanceFromSnapTarget(const Object& child) const;
  int ActiveIndex() const { return lastActiveIndex_; }

  // When the player taps an item beside the chosen one, chooses that item.
  void OnTap(const PointerEvent& event) override;
  // Corrects a tap on a moving list: the tap counts for the item that was under the finger when the finger touched the
  // screen.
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
  // The position to which the whole list must be moved to bring this item to the fixed place for the chosen item.
  Vec2 PlaceFor(const Object& child) const;
  // Scrolls the list by some items when the mouse wheel is turned. If the wheel is turned again while the list still
  // moves, the steps add up.
  void ScrollBy(int entries);
  void StopGlides();
  Routine WaitAndSnap();
  void SnapTo(const Ref<Object>& target);
  Routine Glide(Ref<Object> target, bool autoSnap, bool hasDelay);

  int lastActiveIndex_ = 0;
  // The item that is gliding to the list's snap point, the fixed place on the screen for the chosen item.
  Ref<Object> aim_;
  RoutineHandle snapping_;
  RoutineHandle gliding_;
};

}  // namespace veloria
