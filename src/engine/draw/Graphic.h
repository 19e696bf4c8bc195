#pragma once

#include "engine/Component.h"
#include "engine/draw/Bounds.h"
#include "engine/draw/Style.h"

namespace veloria {

class Painter;
class DrawOrder;

// A component that takes part in drawing its object. Parents are visited before their children.
class Visual : public Component {
 public:
  // The functions `Enter`, `Join` and `Enclose` are called in this order, each for all visuals of an object.
  virtual void Enter(DrawOrder&) {}    // changes how the object and its children are drawn
  virtual void Join(DrawOrder&) {}     // adds something to be drawn
  virtual void Enclose(DrawOrder&) {}  // changes how the object's children are drawn
  // Whether the object is still drawn although it was hidden, because it is fading out.
  virtual bool Lingers() const { return false; }
};

// The position at which a picture was last drawn. A picture that doesn't move is aligned to whole pixels, and one that
// moves glides between them.
struct LastPlace {
  Bounds area;
  std::int64_t drawnIn = -2;  // the number of the frame in which the picture was last drawn
  std::int64_t movedIn = -100;
};

// Something visible. Its public fields may be changed at any time, and the next frame shows them. An object may have
// several graphics. They are drawn over one another, below the object's children.
class Graphic : public Visual {
 public:
  Color color;  // tints everything that the graphic draws
  bool takesTouches = true;

  // Draws the graphic into its object's rectangle `LocalRect`, in the object's units.
  virtual void Draw(Painter& painter) = 0;
  // Whether a point, in the object's units, lies on the graphic. Touches beside the graphic reach the objects below it.
  virtual bool Covers(Vec2 point) const { return GetObject().LocalRect().Contains(point); }
  // The size that the graphic would like to have in a layout. 0 means that any size will do.
  virtual Vec2 PreferredSize() const { return {}; }

  void Join(DrawOrder& order) final;
  static void Describe(Type& type);
};

}  // namespace veloria
