#pragma once

#include <optional>

#include "engine/draw/Graphic.h"
#include "engine/input/Pointer.h"

namespace veloria {

class Model;

// Shows a three-dimensional space in a rectangle. Every object below this one has its position in that space, with x
// pointing right, y up, and z away from the viewer. A camera sees the space with perspective. Taps go to the nearest
// `TouchBox`.
class SpaceView : public Graphic, public TapHandler {
 public:
  Ref<Object> camera;           // an object below this one, which looks along its own z axis
  float fieldOfView = 40;       // the camera's angle of view in degrees, from the lower to the upper edge
  Vec3 light{-0.5f, 1, -0.6f};  // the direction from which light falls on the models
  Color lightColor{1, 0.96f, 0.88f, 1};
  Color shade{0.46f, 0.46f, 0.53f, 1};  // the colour of the light that reaches every surface, even in the shade

  // The object whose touch box is nearest at a point of the canvas, or null.
  Object* At(Vec2 point) const;
  // The point of this rectangle at which a point in space is seen, in this object's units, and how large one unit
  // appears there. Gives nothing for a point behind the camera.
  struct Seen {
    Vec2 place;
    float scale;
  };
  std::optional<Seen> See(Vec3 point) const;
  // The point of the canvas at which the middle of an object's touch box is seen. Gives nothing if the object has no
  // touch box.
  std::optional<Vec2> WhereToTouch(const Object& object) const;

  void Draw(Painter& painter) override;
  void Enclose(DrawOrder& order) override;
  void OnTap(const PointerEvent& event) override;
  static void Describe(Type& type);

 private:
  // Converts coordinates from the view's space to those of the camera, where z is the distance.
  Matrix ToCamera() const;
  // the length, in this object's units, at which one unit of the space appears at a distance of one unit
  float UnitAtOne() const;

  std::int64_t drawnAt_ = -1;  // the number of the frame in which the view was last drawn
  Matrix drawnFrom_;
};

}  // namespace veloria
