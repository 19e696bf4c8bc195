#include "engine/ui/TouchShape.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(TouchShape)

bool TouchShape::Covers(Vec2 point) const {
  const Rect rect = GetObject().LocalRect();
  const Vec2 middle{0.5f, 0.5f};
  const Vec2 part =
      middle + Vec2{(point.x - rect.x) / rect.width - 0.5f, (point.y - rect.y) / rect.height - 0.5f} / growth;
  // A point lies inside the polygon if a line from the point to the right crosses the polygon's edge an odd number of
  // times.
  bool isInside = false;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const Vec2 from = points[i];
    const Vec2 to = points[(i + 1) % points.size()];
    if ((from.y > part.y) == (to.y > part.y)) continue;
    if (part.x < from.x + (to.x - from.x) * (part.y - from.y) / (to.y - from.y)) isInside = !isInside;
  }
  return isInside;
}

void TouchShape::Describe(Type& type) {
  type.Attribute<TouchShape>("points", [](TouchShape& shape, const FieldContext& context, const std::string& text) {
    std::vector<float> numbers;
    ReadField(context, &text, numbers);
    if (numbers.size() < 6 || numbers.size() % 2 != 0) context.Fail("a shape needs three points or more");
    shape.points.clear();
    for (std::size_t i = 0; i < numbers.size(); i += 2) shape.points.push_back({numbers[i], numbers[i + 1]});
  });
}

}  // namespace veloria
