#pragma once

#include "engine/Component.h"
#include "engine/draw/Bounds.h"
#include "engine/draw/Style.h"

namespace veloria {

class Painter;
class DrawOrder;

// What the drawing asks on its way through the tree, parents before children.
class Visual : public Component {
 public:
  // In this order, for all visuals of an object together:
  virtual void Enter(DrawOrder&) {}    // changes how the object and its children are drawn
  virtual void Join(DrawOrder&) {}     // adds something to be drawn
  virtual void Enclose(DrawOrder&) {}  // changes how its children are drawn
  // Whether its object, which is hidden now, is still drawn.
  virtual bool Lingers() const { return false; }
};

// Where a picture was drawn last. One that rests lies on whole pixels, one that moves glides between them.
struct LastPlace {
  Bounds area;
  std::int64_t drawnIn = -2;  // frames
  std::int64_t movedIn = -100;
};

// Something that can be seen. Its public fields may be written at any time; the next frame shows them. An object may
// carry several: they are drawn one over the other, below its children.
class Graphic : public Visual {
 public:
  Color color;  // tints whatever it draws
  bool takesTouches = true;

  // Draws into the object's LocalRect, in local units.
  virtual void Draw(Painter& painter) = 0;
  // Whether a point, in local units, lies on it; touches beside it go through to what lies below.
  virtual bool Covers(Vec2 point) const { return GetObject().LocalRect().Contains(point); }
  // How large it would like to be, for layouts; 0 when it doesn't mind.
  virtual Vec2 PreferredSize() const { return {}; }

  void Join(DrawOrder& order) final;
  static void Describe(Type& type);
};

}  // namespace veloria
