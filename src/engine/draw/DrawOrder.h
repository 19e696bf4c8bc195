#pragma once

#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/Graphic.h"

namespace veloria {

class World;

// All shown graphics from the lowest to the topmost, each with its place on the canvas. Drawing goes through it
// forwards, touches go through it backwards.
class DrawOrder {
 public:
  struct Clip {
    Matrix place;
    Rect rect;
    Corners radius;
    EdgeFade fade;
    int outer = -1;  // the clip around this one
    Rect bounds;     // on the canvas, within all outer ones
    Rect safe;       // what lies in here isn't cut at all
  };
  struct Entry {
    Graphic* graphic;
    Matrix place;  // from the object's units to the canvas
    float opacity;
    int clip;  // into `clips`; -1: none
    bool takesTouches;
    int layer;
    int order;
    float edge;  // how far the page reaches upwards and downwards
  };

  // Walks through the shown objects of all scenes.
  void Collect(const World& world);
  // The topmost graphic under a point of the canvas that takes touches, or null.
  Graphic* At(Vec2 point) const;
  // Small graphics may count as larger than they are, for fingers.
  bool Contains(const Entry& entry, Vec2 point, float smallestSize = 0) const;

  // The layer of a page that has just been left, and how many entries lie in it and below while there is one. None of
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
    bool lingers = false;  // hidden already, and drawn for a last moment
    int layer = 0;
    int order = 0;
    float edge = canvasBounds.top;
    bool leavesOutChildren = false;    // someone else draws them
    const Object* scrolled = nullptr;  // of its children only those near the view are drawn
  };
  State state;  // of the object that is being walked through
  void Add(const Entry& entry);
  void AddClip(const Rect& rect, const Corners& radius, const EdgeFade& fade = {});

 private:
  void Walk(const Object& object);
  // Whether the object lies so far outside that nothing of it is seen, nor of its shadow.
  bool IsFarOutside(const Object& object) const;
  Rect view_;
  bool isSorted_ = true;
  std::vector<Visual*> visuals_;  // of the object that is being walked through
};

}  // namespace veloria
