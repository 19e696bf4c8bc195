#include "engine/scene/Placement.h"

#include "base/Error.h"

namespace veloria::scene {

namespace {

// Reads the numbers of an attribute. Throws Error unless their count is one of those in `counts`.
std::vector<float> Numbers(const Element& element, const std::string& name, std::initializer_list<std::size_t> counts) {
  const Element::Attribute* attribute = element.Find(name);
  if (!attribute) return {};
  const FieldContext context{nullptr, name, attribute->place, false};
  std::vector<float> numbers;
  ReadField(context, &attribute->value, numbers);
  if (std::find(counts.begin(), counts.end(), numbers.size()) == counts.end()) {
    context.Fail("\"" + attribute->value + "\" has " + std::to_string(numbers.size()) + " numbers");
  }
  return numbers;
}

// The point of the parent object from which an object's position is measured. On both axes, 0 is the left or upper
// edge, 1 the opposite edge, and 0.5 the middle of the parent.
struct Dock {
  float x = 0;
  float y = 0;
};

Dock ReadDock(const Element& element, Dock dock) {
  const Element::Attribute* attribute = element.Find("dock");
  if (!attribute) return dock;
  const FieldContext context{nullptr, "dock", attribute->place, false};
  dock = {0.5f, 0.5f};
  for (std::size_t begin = 0; begin < attribute->value.size();) {
    const std::size_t end = std::min(attribute->value.find(' ', begin), attribute->value.size());
    const std::string word = attribute->value.substr(begin, end - begin);
    if (word == "left" || word == "right") {
      dock.x = word == "left" ? 0 : 1;
    } else if (word == "top" || word == "bottom") {
      dock.y = word == "top" ? 0 : 1;
    } else if (word != "middle" && !word.empty()) {
      context.Fail("\"" + word + "\" should be left, right, top, bottom or middle");
    }
    begin = end + 1;
  }
  return dock;
}

// The distance along one axis between two points: the point of the parent to which an object is tied, and the object's
// own pivot.
float Offset(float dock, float at, float length, float pivot) {
  if (dock == 0) return at + length * pivot;
  if (dock == 1) return -at - length * (1 - pivot);
  return at + length * (pivot - 0.5f);
}

void Stretch(Object& object, const std::vector<float>& given) {
  // Reads the margins around an object. A single number holds for all sides. Two numbers are for left and right, and
  // for top and bottom. Four are for left, top, right and bottom.
  const float left = given[0];
  const float top = given.size() > 1 ? given[1] : left;
  const float right = given.size() > 2 ? given[2] : left;
  const float bottom = given.size() > 3 ? given[3] : top;
  const Vec2 pivot = object.Pivot();
  object.SetAnchors({0, 0}, {1, 1});
  object.SetSizeDelta({-left - right, -top - bottom});
  object.SetAnchoredPosition({left * (1 - pivot.x) - right * pivot.x, bottom * (1 - pivot.y) - top * pivot.y});
}

// Places an object in the three-dimensional space of a `SpaceView`. Its position has three coordinates, and its scale
// applies to all three directions.
void PlaceInSpace(Object& object, const Element& element, const std::vector<float>& place) {
  object.SetSizeDelta({});
  object.SetLocalPosition({place[0], place[1], place[2]});
  const auto scale = Numbers(element, "scale", {1, 3});
  if (scale.size() == 1) object.SetLocalScale(scale[0]);
  if (scale.size() == 3) object.SetLocalScale({scale[0], scale[1], scale[2]});
}

void Turn(Object& object, const Element& element) {
  const auto turn = Numbers(element, "turn", {1, 3});
  if (turn.empty()) return;
  object.SetLocalEuler(turn.size() == 1 ? Vec3(0, 0, turn[0]) : Vec3(turn[0], turn[1], turn[2]));
}

// Places an object on a page that may be higher than the usual 1280 units. The page has five rows, and the additional
// height is divided equally between them, so that the object moves down with its row. If two rows are given, the
// object's upper edge follows one and its lower edge the other.
void GoWithRow(Object& object, const std::vector<float>& rows) {
  constexpr float canvasHeight = 1280;
  const auto part = [](float row) { return 1 - row / 4; };
  const Vec2 oldMin = object.AnchorMin();
  const Vec2 oldMax = object.AnchorMax();
  const Vec2 min{oldMin.x, part(rows.back())};
  const Vec2 max{oldMax.x, part(rows.front())};
  object.SetAnchors(min, max);
  const float stretch = oldMax.y - oldMin.y - (max.y - min.y);
  const float down = oldMin.y - min.y + stretch * object.Pivot().y;
  object.SetSizeDelta(object.SizeDelta() + Vec2{0, stretch * canvasHeight});
  object.SetAnchoredPosition(object.AnchoredPosition() + Vec2{0, down * canvasHeight});
}

// Places an object on the two-dimensional canvas. Returns whether its position has to be mirrored when the player
// changes the language.
bool PlaceInCanvas(Object& object, const Element& element, bool isLaidOut) {
  if (const auto pivot = Numbers(element, "pivot", {2}); !pivot.empty()) object.SetPivot({pivot[0], pivot[1]});
  if (const auto scale = Numbers(element, "scale", {1, 2}); !scale.empty()) {
    object.SetLocalScale({scale[0], scale.back(), 1});
  }

  const auto at = Numbers(element, "at", {2});
  const auto size = Numbers(element, "size", {1, 2});
  const auto width = Numbers(element, "width", {1});
  const auto height = Numbers(element, "height", {1});
  const auto margin = Numbers(element, "margin", {1, 2, 4});
  const bool hasSize = !size.empty() || !width.empty() || !height.empty();
  if (!margin.empty() || (at.empty() && !hasSize && !element.Find("dock") && !isLaidOut)) {
    Stretch(object, margin.empty() ? std::vector<float>{0} : margin);
    return margin.size() == 4 && margin[0] != margin[2];
  }

  Vec2 length = size.empty() ? object.SizeDelta() : Vec2{size[0], size.back()};
  if (!width.empty()) length.x = width[0];
  if (!height.empty()) length.y = height[0];
  if (!hasSize && !isLaidOut) throw Error(element.place + ": an object with a place needs a size");
  // An object without a given position lies in the middle of its parent.
  const Dock dock = ReadDock(element, at.empty() ? Dock{0.5f, 0.5f} : Dock{0, 0});
  const Vec2 from = at.empty() ? Vec2{} : Vec2{at[0], at[1]};
  const Vec2 pivot = object.Pivot();
  object.SetSizeDelta(length);
  object.SetAnchors({dock.x, 1 - dock.y}, {dock.x, 1 - dock.y});
  object.SetAnchoredPosition(
      {Offset(dock.x, from.x, length.x, pivot.x), -Offset(dock.y, from.y, length.y, 1 - pivot.y)});
  return dock.x != 0.5f || object.AnchoredPosition().x != 0 || pivot.x != 0.5f;
}

}  // namespace

bool Place(Object& object, const Element& element, bool isLaidOut) {
  Turn(object, element);
  if (const auto place = Numbers(element, "space", {3}); !place.empty()) {
    PlaceInSpace(object, element, place);
    return false;
  }
  const bool isOneSided = PlaceInCanvas(object, element, isLaidOut);
  if (const auto rows = Numbers(element, "row", {1, 2}); !rows.empty()) GoWithRow(object, rows);
  return isOneSided;
}

}  // namespace veloria::scene
