#pragma once

#include <optional>

#include "engine/draw/Graphic.h"
#include "engine/input/Pointer.h"

namespace veloria {

class Model;

// A window into space within the interface: everything below this object has its place there, x to the right, y up and
// z away from the viewer, and is seen by a camera with perspective. Taps go to the nearest TouchBox.
class SpaceView : public Graphic, public TapHandler {
 public:
  Ref<Object> camera;           // looks along its own z; an object below this one
  float fieldOfView = 40;       // degrees from the lower to the upper edge
  Vec3 light{-0.5f, 1, -0.6f};  // from where it comes
  Color lightColor{1, 0.96f, 0.88f, 1};
  Color shade{0.46f, 0.46f, 0.53f, 1};  // the light that is everywhere

  // The object whose touch box lies nearest under a point of the canvas, or null.
  Object* At(Vec2 point) const;
  // Where a point in space is seen, in this object's units, and how large one unit is there; none behind the camera.
  struct Seen {
    Vec2 place;
    float scale;
  };
  std::optional<Seen> See(Vec3 point) const;
  // Where on the canvas the middle of an object's touch box is seen; nothing when it has none.
  std::optional<Vec2> WhereToTouch(const Object& object) const;

  void Draw(Painter& painter) override;
  void Enclose(DrawOrder& order) override;
  void OnTap(const PointerEvent& event) override;
  static void Describe(Type& type);

 private:
  // From the view's space to the camera's, whose z is the distance.
  Matrix ToCamera() const;
  float UnitAtOne() const;  // how long one unit is seen from one unit away

  std::int64_t drawnAt_ = -1;  // the frame
  Matrix drawnFrom_;
};

}  // namespace veloria
