#pragma once

#include "engine/Component.h"
#include "engine/draw/Bounds.h"
#include "engine/draw/Style.h"

namespace veloria {

class Painter;
class DrawOrder;

// A component that takes part in drawing its object. Such components of a parent object are called before those of its
// children.
class Visual : public Component {
 public:
  // When a frame is drawn, these functions are called in this order: first `Enter` for all such components of an
  // object, then `Join`, then `Enclose`.
  virtual void Enter(DrawOrder&) {}    // lets a component change how its object and the children are drawn
  virtual void Join(DrawOrder&) {}     // lets a component add something that is drawn for its object
  virtual void Enclose(DrawOrder&) {}  // lets a component change how its object's children are drawn
  // Whether the object is still drawn although it was hidden, because it is fading out.
  virtual bool Lingers() const { return false; }
};

// Remembers where a picture was last drawn. A picture that doesn't move is aligned to whole pixels, so that it is
// sharp, and a moving one isn't, so that it moves smoothly.
struct LastPlace {
  Bounds area;
  std::int64_t drawnIn = -2;  // the number of the last frame that contained the picture
  std::int64_t movedIn = -100;
};

// The base class of everything visible, such as pictures and texts. Its public fields may be changed at any time, and
// the next frame shows them. If an object has several graphics, they are drawn over one another, below the object's
// children.
class Graphic : public Visual {
 public:
  Color color;  // a tint for everything that the graphic draws
  bool takesTouches = true;

  // Draws the graphic into its object's rectangle `LocalRect`, in the object's units.
  virtual void Draw(Painter& painter) = 0;
  // Whether a point, in the object's units, lies on the graphic. A touch outside of it reaches the objects below.
  virtual bool Covers(Vec2 point) const { return GetObject().LocalRect().Contains(point); }
  // The size that the graphic would like to have in a layout. 0 means that any size will do.
  virtual Vec2 PreferredSize() const { return {}; }

  void Join(DrawOrder& order) final;
  static void Describe(Type& type);
};

}  // namespace veloria
