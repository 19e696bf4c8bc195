#pragma once

#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/Graphic.h"

namespace veloria {

class World;

// All graphics that are shown, from the lowest to the topmost, with their positions on the canvas. They are drawn in
// this order, and touches look for their target in the opposite order.
class DrawOrder {
 public:
  struct Clip {
    Matrix place;
    Rect rect;
    Corners radius;
    EdgeFade fade;
    int outer = -1;  // the index of the clipping rectangle around this one, or -1
    Rect bounds;     // the part of the canvas that the clipping rectangle leaves visible
    Rect safe;       // the area within which nothing is cut off or faded
  };
  struct Entry {
    Graphic* graphic;
    Matrix place;  // converts the object's units to those of the canvas
    float opacity;
    int clip;  // the index in `clips` of the rectangle that cuts the graphic, or -1
    bool takesTouches;
    int layer;
    int order;
    float edge;  // the distance of the page's upper and lower edge from the middle
  };

  // Collects the graphics of all scenes.
  void Collect(const World& world);
  // The topmost graphic at this point of the canvas that takes touches, or null.
  Graphic* At(Vec2 point) const;
  // Whether a point lies on a graphic. With `smallestSize`, small graphics count as larger than they are, so that
  // fingers can hit them.
  bool Contains(const Entry& entry, Vec2 point, float smallestSize = 0) const;

  // The number of the layer that holds a page which the player has just left. As long as there is such a page,
  // `LastPageEnd` tells how many entries lie in this layer and below it. None of these entries moves.
  static constexpr int lastPage = -1;
  std::size_t LastPageEnd() const;

  std::vector<Entry> entries;
  std::vector<Clip> clips;

  // --- For visuals, while they join ---
  struct State {
    Matrix place;
    float opacity = 1;
    int clip = -1;
    bool takesTouches = true;
    bool lingers = false;  // whether the object is already hidden, and still drawn only while it fades out
    int layer = 0;
    int order = 0;
    float edge = canvasBounds.top;
    // whether the object's children are left out here, because another component draws them
    bool leavesOutChildren = false;
    const Object* scrolled = nullptr;  // an object of whose children only those near the view are drawn
  };
  State state;  // the drawing state of the object that is being visited
  void Add(const Entry& entry);
  void AddClip(const Rect& rect, const Corners& radius, const EdgeFade& fade = {});

 private:
  void Walk(const Object& object);
  // Whether an object lies so far outside the view that neither it nor its shadow is visible.
  bool IsFarOutside(const Object& object) const;
  Rect view_;
  bool isSorted_ = true;
  std::vector<Visual*> visuals_;  // the visible components of the object that is being visited
};

}  // namespace veloria
