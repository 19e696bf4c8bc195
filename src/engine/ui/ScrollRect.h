#pragma once

#include <functional>

#include "engine/draw/Graphic.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"
#include "engine/ui/Language.h"

namespace veloria {

// A rectangle in which the object "content" can be scrolled. Players can drag or throw the content, or use the mouse
// wheel. If the content can't move any further in a direction, an outer scrolling view moves instead, so a page can
// contain lists.
class ScrollRect : public Visual, public DragHandler, public WheelHandler, public LanguageListener {
 public:
  Ref<Object> content;
  bool horizontal = false;
  bool vertical = true;
  // Called when the player turns the mouse wheel, with the number of entries by which to move on. Only used by views
  // that always come to rest on an entry.
  std::function<void(int entries)> onWheel;
  float fade = 0;  // the length over which the content fades out at an edge of the view if more content lies beyond it
  Vec2 velocity;   // the content's speed in units per second; setting it makes the content glide on
  // Raised in each frame in which the content has moved, for whatever reason. The value is the scroll position, from 0
  // to 1 on both axes.
  Event<Vec2> changed;
  // Raised at the beginning, at each step and at the end of a drag of this view.
  Event<> onBeginDrag;
  Event<> onScroll;
  Event<> onEndDrag;

  // How far the view is scrolled: 0 is the content's left and lower end, 1 its right and upper end. The values lie
  // beyond these limits while the content is pulled over its end.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  void SetHorizontalNormalizedPosition(float x) { SetNormalizedPosition({x, NormalizedPosition().y}); }
  void SetVerticalNormalizedPosition(float y) { SetNormalizedPosition({NormalizedPosition().x, y}); }
  void StopMovement() { velocity = {}; }
  bool IsDragged() const { return isDragged_; }
  // How far the content can move within the view.
  Vec2 Range() const;

  void Enclose(DrawOrder& order) override;
  Vec2 Followed(Vec2 way) const override;
  void OnPotentialDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnWheel(const PointerEvent& event) override;
  void LateUpdate() override;
  void OnDisable() override;
  // In Persian, horizontal content starts at the right edge of the view, and in English at the left edge.
  void OnLanguage() override;
  static void Describe(Type& type);

 protected:
  // Called when the content has moved. Derived classes can react here before the listeners of `changed` do.
  virtual void OnMoved() {}
  // Scrolls by this many notches of the mouse wheel. Below 0 the view goes back.
  virtual void Turn(float notches);
  // Converts notches of the mouse wheel to entries of the content, if each notch leads to the next entry. Parts of a
  // notch are kept for the next call.
  int EntriesTurned(float notches);

 private:
  // The position of the content's lower left corner within the view.
  Vec2 Corner() const;
  void MoveBy(Vec2 step);
  // Calculates how far the content has to move so that no empty space is left between it and the edge of the view.
  Vec2 Gap() const;
  void Glide(float seconds);
  void FadeEdges() const;

  void ForwardDrag(void (DragHandler::*tell)(const PointerEvent&), PointerEvent event) const;

  float turned_ = 0;  // how far the mouse wheel was turned beyond the last full notch, in notches
  bool isDragged_ = false;
  bool handsOn_ = false;  // whether the player's drag is passed on to an outer scrolling view
  Vec2 dragged_;          // how far the player has dragged the content since the last frame
  Vec2 lastCorner_{1e9f, 1e9f};
};

}  // namespace veloria
