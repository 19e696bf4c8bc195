#include "games/table/NameRow.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Text.h"
#include "engine/ui/Language.h"

namespace veloria {

namespace {

constexpr float usualSize = 20;
constexpr float smallestSize = 16;
constexpr float gap = 10;

}  // namespace

void FitNames(const std::vector<NameInRow>& row, float end) {
  std::vector<float> whole;
  for (const NameInRow& name : row) {
    name.text->fontSize = usualSize;
    whole.push_back(name.text->PreferredWidth() / usualSize);
  }
  // How far a name may always reach on one side: to the middle between two players' pictures, or to the row's end.
  // `side` is -1 for the left side and 1 for the right one.
  const auto half = [&](std::size_t i, int side) {
    const std::size_t other = i + static_cast<std::size_t>(side);
    if (other >= row.size()) return end - static_cast<float>(side) * row[i].place;
    return (std::abs(row[other].place - row[i].place) - gap) / 2;
  };
  // How far it may reach there if all names have the text size `size`: the name on that side may leave more room. That
  // name needs less room on this side if it fits on its other one.
  const auto reach = [&](std::size_t i, int side, float size) {
    const std::size_t other = i + static_cast<std::size_t>(side);
    const float own = half(i, side);
    if (other >= row.size()) return own;
    const float width = whole[other] * size;
    return std::max(own, 2 * own - std::max(width / 2, width - half(other, side)));
  };
  const auto countWhole = [&](float size) {
    std::ptrdiff_t count = 0;
    for (std::size_t i = 0; i < row.size(); ++i) count += whole[i] * size <= reach(i, -1, size) + reach(i, 1, size);
    return count;
  };
  float size = usualSize;
  while (size > smallestSize && countWhole(size) < countWhole(smallestSize)) --size;
  for (std::size_t i = 0; i < row.size(); ++i) {
    const float before = reach(i, -1, size), after = reach(i, 1, size);
    const float width = std::min(whole[i] * size, before + after);
    // Moves a name away from the middle of its player's picture if there isn't enough room for it on one side.
    const float moved = std::max(width / 2 - before, std::min(0.0f, after - width / 2));
    Object& object = row[i].text->GetObject();
    row[i].text->fontSize = size;
    object.SetSize({width + 1, object.Size().y});
    object.SetLocalPosition({IsRightToLeft() ? -moved : moved, object.LocalPosition().y, 0});
  }
}

}  // namespace veloria
