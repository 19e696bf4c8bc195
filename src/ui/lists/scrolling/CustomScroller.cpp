#include "ui/lists/scrolling/CustomScroller.h"

#include "engine/Describe.h"
#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(CustomScroller)

void CustomScroller::Describe(Type& type) {
  // The scene file gives three numbers (x, y and z) for each choice on the strip. They are the position to which the
  // whole strip moves when this choice is selected.
  type.Attribute<CustomScroller>(
      "gameModesPositions", [](CustomScroller& scroller, const FieldContext& context, const std::string& text) {
        std::vector<float> numbers;
        ReadField(context, &text, numbers);
        if (numbers.size() % 3 != 0) context.Fail("each place needs three numbers");
        scroller.gameModesPositions.clear();
        for (std::size_t i = 0; i < numbers.size(); i += 3) {
          scroller.gameModesPositions.emplace_back(numbers[i], numbers[i + 1], numbers[i + 2]);
        }
      });
  VELORIA_FIELDS(CustomScroller, gameModesTransform, zero, speed);
}

float CustomScroller::Distance(int index) const {
  return (zero->Position() - gameModesTransform.at(static_cast<std::size_t>(index))->Position()).Length();
}

void CustomScroller::MakeDistances() {
  constexpr float reach = 1.5f;
  distances.resize(gameModesTransform.size());
  for (std::size_t i = 0; i < gameModesTransform.size(); ++i) {
    distances[i] = Distance(static_cast<int>(i));
    if (distances[i] <= 0 || distances[i] >= reach) continue;
    targetPos = gameModesPositions.at(i);
    targetName = gameModesTransform[i];
  }
}

void CustomScroller::MoveToTarget(Vec3 target) {
  GetObject().SetLocalPosition(Lerp(GetObject().LocalPosition(), target, Clamp01(Time::DeltaTime() * speed)));
}

void CustomScroller::Update() {
  MoveToTarget(targetPos);
  MakeDistances();
}

}  // namespace veloria
