/*
 * Each frame, shifts an object sideways just far enough to keep `margin` free at the screen's
 * sides, and back once there is room.
 */
#include "ui/widgets/WithinSides.h"

#include "engine/Describe.h"
#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(WithinSides)

void WithinSides::Describe(Type& type) { VELORIA_FIELDS(WithinSides, margin); }

void WithinSides::LateUpdate() {
  Object& object = GetObject();
  const Rect rect = object.WorldRect();
  if (rect.width <= 0) return;
  const float scale = rect.width / object.Size().x;
  const float side = World::Get().view.x / 2 - margin;
  // Takes out the shift of the last frame first; measured with it, the object would seem to fit
  // and jump back.
  const float left = rect.x - shift_ * scale;
  const float shift = (std::max(0.0f, -side - left) - std::max(0.0f, left + rect.width - side)) / scale;
  const Vec2 place = object.AnchoredPosition();
  object.SetAnchoredPosition({place.x + shift - std::exchange(shift_, shift), place.y});
}

}  // namespace veloria
