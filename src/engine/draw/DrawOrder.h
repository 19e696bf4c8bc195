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
    int outer = -1;  // if this rectangle lies inside another clipping rectangle, the index of that one; otherwise -1
    Rect bounds;     // the part of the canvas outside of which this clipping rectangle hides everything
    Rect safe;       // the part of the canvas in which this clipping rectangle neither cuts off nor fades anything
  };
  struct Entry {
    Graphic* graphic;
    Matrix place;  // converts the drawn object's own units to those of the canvas
    float opacity;
    int clip;  // the index in `clips` of the rectangle that clips this graphic, or -1
    bool takesTouches;
    int layer;
    int order;
    float edge;  // how far the upper and lower edge of the graphic's page are from the canvas's middle
  };

  // Lists the visible graphics of all scenes, in the order in which they are drawn.
  void Collect(const World& world);
  // Finds the topmost graphic at this point of the canvas that takes touches; null if there is none.
  Graphic* At(Vec2 point) const;
  // Whether a point lies on a graphic. With `smallestSize`, small graphics count as larger than they are, so that
  // fingers can hit them.
  bool Contains(const Entry& entry, Vec2 point, float smallestSize = 0) const;

  // When the player opens another page, the page that they leave may stay visible below it for a moment. It is then
  // drawn in the layer with this number. `LastPageEnd` tells how many graphics lie in this layer and below it; none of
  // them moves.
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
    bool lingers = false;  // whether the object was already hidden and is only drawn while it fades out
    int layer = 0;
    int order = 0;
    float edge = canvasBounds.top;
    // Whether the object's children aren't listed, because another component draws them.
    bool leavesOutChildren = false;
    const Object* scrolled = nullptr;  // the object of a scrolled list, if only its visible children are to be listed
  };
  // The settings, such as the layer, with which the present object is drawn while all objects are being listed.
  State state;
  void Add(const Entry& entry);
  void AddClip(const Rect& rect, const Corners& radius, const EdgeFade& fade = {});

 private:
  void Walk(const Object& object);
  // Whether an object lies so far outside the view that neither it nor its shadow is visible.
  bool IsFarOutside(const Object& object) const;
  Rect view_;
  bool isSorted_ = true;
  // While the visible graphics are listed: the components that take part in drawing the present object.
  std::vector<Visual*> visuals_;
};

}  // namespace veloria
