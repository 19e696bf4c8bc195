#include "games/table/FeltLines.h"

#include <cmath>
#include <numbers>

#include "engine/Object.h"
#include "engine/draw/Painter.h"

namespace veloria {

VELORIA_COMPONENT(FeltLines)

void FeltLines::Draw(Painter& painter) {
  constexpr float radius = 206, inset = 13, apart = 17, dot = 5;
  constexpr float bend = radius - inset;
  constexpr float quarter = bend * std::numbers::pi_v<float> / 2;
  constexpr Color gold = Color::Hex(0xF8CB52);
  const Rect rect = GetObject().LocalRect();
  painter.DrawShape(
      {.rect = rect, .radius = radius, .fill = Color{0, 0, 0, 0}, .borderWidth = 2, .border = gold.WithAlpha(0.38f)});

  // Draws a row of golden dots along the table's edge. The positions are calculated for a quarter of the edge, from the
  // middle of one side round a corner to the middle of the next one, and repeated for the others.
  const Vec2 straight = rect.Size() / 2 - Vec2{radius, radius};
  const float length = straight.x + quarter + straight.y;
  const float count = std::round(length / apart);
  for (float i = 0.5f; i < count; ++i) {
    const float way = length * i / count;
    const float angle = std::clamp((way - straight.x) / bend, 0.0f, std::numbers::pi_v<float> / 2);
    const Vec2 place{std::min(way, straight.x) + bend * std::sin(angle),
                     std::min(length - way, straight.y) + bend * std::cos(angle)};
    for (const Vec2 side : {Vec2{1, 1}, Vec2{1, -1}, Vec2{-1, 1}, Vec2{-1, -1}}) {
      const Vec2 corner = rect.Center() + place * side - Vec2{dot, dot} / 2;
      painter.DrawShape({.rect = {corner.x, corner.y, dot, dot}, .radius = dot, .fill = gold.WithAlpha(0.4f)});
    }
  }
}

}  // namespace veloria
