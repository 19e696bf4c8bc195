#pragma once

#include <optional>

#include "engine/draw/Graphic.h"
#include "engine/input/Pointer.h"

namespace veloria {

class Model;

// Shows a three-dimensional space in a rectangle. Every object that this one contains has its position in that space,
// with x pointing right, y up, and z away from the viewer. A camera sees the space with perspective. A tap goes to the
// nearest object that has a `TouchBox`, an invisible box for taps.
class SpaceView : public Graphic, public TapHandler {
 public:
  Ref<Object> camera;           // the camera, which is an object below this one and looks along its own z axis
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
  // Gives the matrix that converts coordinates of the three-dimensional space to those of the camera, where z is the
  // distance from the camera.
  Matrix ToCamera() const;
  // How large an object of size 1 appears at a distance of 1 from the camera, in units of this view.
  float UnitAtOne() const;

  std::int64_t drawnAt_ = -1;  // the number of the frame in which the view was last drawn
  Matrix drawnFrom_;
};

}  // namespace veloria
