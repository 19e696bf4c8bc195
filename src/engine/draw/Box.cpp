/*
 * Draws boxes with shadows, a lip and a shine, and rings of beads that show how much of something
 * is left. Both are built from shapes handed to the painter from back to front, so the order of
 * the calls decides what covers what.
 */
#include "engine/draw/Box.h"

#include <cmath>
#include <numbers>

#include "engine/Describe.h"
#include "engine/draw/Painter.h"

namespace veloria {

VELORIA_COMPONENT(Box)
VELORIA_COMPONENT(BeadRing)

namespace {

// Moves all four sides outwards and keeps the centre; a negative length shrinks the rectangle.
Rect Grown(const Rect& rect, float by) { return {rect.x - by, rect.y - by, rect.width + by * 2, rect.height + by * 2}; }

// Square corners stay square, and round ones follow the change but never fall below 0: by -5, a
// radius of 12 becomes 7 and one of 3 becomes 0.
Corners Grown(const Corners& radius, float by) {
  const auto grown = [by](float corner) { return corner > 0 ? std::max(0.0f, corner + by) : 0; };
  return {grown(radius.topLeft), grown(radius.topRight), grown(radius.bottomRight), grown(radius.bottomLeft)};
}

}  // namespace

void Box::Draw(Painter& painter) {
  const Rect rect = Grown(GetObject().LocalRect(), -inset);
  // The lip sticks out below the box, as y grows upwards: a box from 0 to 50 with a lip of 6
  // covers -6 to 50. The shadows surround both.
  const Rect withLip{rect.x, rect.y - lip, rect.width, rect.height + lip};
  // The shadow below a solid box can't be seen and needn't be drawn.
  const bool isSolid = fill.top.a >= 1 && fill.middle.a >= 1 && fill.bottom.a >= 1 && color.a >= 1;
  const Rect hidden = isSolid ? Painter::Inner(rect, radius) : Rect();
  for (const Shadow& soft : {shadow, glow}) {
    // A box without a shadow or glow has a transparent colour there, which saves drawing the
    // shape.
    if (soft.color.a <= 0) continue;
    const Rect below = Grown(withLip, soft.spread);
    painter.DrawShape({.rect = {below.x + soft.offset.x, below.y + soft.offset.y, below.width, below.height},
                       .radius = Grown(radius, soft.spread),
                       .fill = soft.color,
                       .softness = std::max(soft.blur, 0.5f),
                       .hidden = hidden});
  }
  // Drawn at full height under the box, so that only the strip below the box remains visible.
  if (lip > 0) painter.DrawShape({.rect = withLip, .radius = radius, .fill = lipColor});
  painter.DrawShape(
      {.rect = rect, .radius = radius, .fill = fill, .borderWidth = borderWidth, .border = border, .dash = dash});
  if (gloss > 0) {
    // Draws a white shine on the upper part of the box, a little inside the border.
    const float gap = borderWidth + 4;
    // In a box of height 100 with a border of 2, the gap is 6 and the shine is 44 high, from 50 to
    // 94.
    const float height = rect.height * 0.44f;
    painter.DrawShape({.rect = {rect.x + gap, rect.y + rect.height - gap - height, rect.width - gap * 2, height},
                       .radius = Grown(radius, -gap),
                       .fill = Gradient(Color{1, 1, 1, 0.28f * gloss}, Color{1, 1, 1, 0.06f * gloss})});
  }
}

void Box::Describe(Type& type) {
  Graphic::Describe(type);
  VELORIA_FIELDS(Box, fill, radius, inset, borderWidth, border, dash, lip, lipColor, gloss, shadow, glow);
}

void BeadRing::Draw(Painter& painter) {
  const Rect rect = GetObject().LocalRect();
  // Puts the centres of the beads half a bead inside the shorter side, so beads of normal size
  // just touch the edge.
  const float distance = (std::min(rect.width, rect.height) - beadSize) / 2;
  // Rounds up, so the last bead stays lit until nothing is left: 0.01 of 12 beads still gives 1.
  const auto litCount = static_cast<int>(std::ceil(fillAmount * static_cast<float>(count)));
  constexpr float few = 0.35f;
  const Color& litColor = isUrgent || fillAmount < few ? last : lit;
  for (int i = 0; i < count; ++i) {
    // The beads of the ring that shows a player's remaining time are numbered clockwise from the top, and go out in
    // this order.
    const float angle = 2 * std::numbers::pi_v<float> * (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
    // With 12 beads and a fill of 0.5, beads 0 to 5 are dark and 6 to 11 are lit.
    const bool isLit = i >= count - litCount;
    // The glow is strongest at bead `light` and fades over the beads before it: with a tail of 4,
    // the bead two places behind gets 0.5. A negative `light` turns it off.
    const int behind = light - i;
    const float glow = isLit && light >= 0 && behind >= 0 ? Clamp01(1 - static_cast<float>(behind) / tail) : 0;
    const float size = beadSize * (1 + 0.3f * glow);
    const Vec2 corner = rect.Center() + Vec2{std::sin(angle), std::cos(angle)} * distance - Vec2{size, size} / 2;
    painter.DrawShape({.rect = {corner.x, corner.y, size, size},
                       .radius = size,
                       .fill = isLit ? Lerp(litColor, Color(), glow) : unlit});
  }
}

void BeadRing::Describe(Type& type) {
  Graphic::Describe(type);
  VELORIA_FIELDS(BeadRing, count, beadSize, fillAmount, lit, last, unlit);
}

}  // namespace veloria
