#include "engine/draw/Painter.h"

#include <algorithm>
#include <cmath>

#include "engine/Contain.h"

namespace veloria {

namespace {

// Pictures and letters are rendered for a few sizes only, so that those that grow or shrink needn't be rendered anew in
// every frame. What is nearly as large as usual is meant to be.
float RoundSize(float scale) {
  if (std::abs(scale - 1) < 0.02f) return 1;
  if (scale < 0.25f) return 0.25f;
  if (scale < 1) return std::ceil(scale * 4 - 0.05f) / 4;
  return std::ceil(scale * 2 - 0.05f) / 2;
}

std::uint32_t ToBytes(Color color) {
  const auto byte = [](float part) { return static_cast<std::uint32_t>(Clamp01(part) * 255 + 0.5f); };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

bool IsOutside(const Rect& bounds, const Quad& quad) {
  const float growth = quad.softness;
  const float width = std::abs(quad.right.x) * (quad.half.x + growth) + std::abs(quad.up.x) * (quad.half.y + growth);
  const float height = std::abs(quad.right.y) * (quad.half.x + growth) + std::abs(quad.up.y) * (quad.half.y + growth);
  return quad.center.x + width < bounds.x || quad.center.x - width > bounds.x + bounds.width ||
         quad.center.y + height < bounds.y || quad.center.y - height > bounds.y + bounds.height;
}

ClipShape ToShape(const DrawOrder::Clip& clip) {
  ClipShape shape;
  const Vec2 right = clip.place.right.Xy();
  const Vec2 up = clip.place.up.Xy();
  const float area = right.x * up.y - right.y * up.x;
  const float inverse = std::abs(area) < 1e-9f ? 0 : 1 / area;
  shape.right = {up.y * inverse, -right.y * inverse};
  shape.up = {-up.x * inverse, right.x * inverse};
  shape.origin = (clip.place * Vec3(clip.rect.Center())).Xy();
  shape.half = clip.rect.Size() / 2;
  const float largest = std::min(shape.half.x, shape.half.y);
  const Corners& radius = clip.radius;
  shape.corners = {std::min(radius.topLeft, largest), std::min(radius.topRight, largest),
                   std::min(radius.bottomRight, largest), std::min(radius.bottomLeft, largest)};
  shape.outer = static_cast<float>(clip.outer);
  return shape;
}

}  // namespace

void Painter::Draw(const DrawOrder& order, float scale) {
  scale_ = scale;
  list_.Clear();
  for (const DrawOrder::Clip& clip : order.clips) {
    if (list_.clips.size() < DrawList::maxClips) list_.clips.push_back(ToShape(clip));
  }
  constexpr Rect canvas{-360, -640, 720, 1280};
  for (const DrawOrder::Entry& entry : order.entries) {
    const Color& color = entry.graphic->color;
    tint_ = color.WithAlpha(color.a * entry.opacity);
    if (tint_.a <= 0 || entry.clip >= DrawList::maxClips) continue;
    place_ = entry.place;
    clip_ = static_cast<float>(entry.clip);
    bounds_ = entry.clip < 0 ? canvas : order.clips[entry.clip].bounds;
    pixels_ = {place_.right.Length(), place_.up.Length()};
    isUpright_ = place_.right.y == 0 && place_.up.x == 0 && place_.right.x > 0 && place_.up.y > 0;
    Contain(*entry.graphic, "Draw", [&] { entry.graphic->Draw(*this); });
  }
}

std::uint32_t Painter::Pack(Color color) const { return ToBytes(color * tint_); }
std::uint32_t Painter::PackFaded(Color color) const { return ToBytes(color.WithAlpha(color.a * tint_.a)); }

std::array<std::uint32_t, 3> Painter::Pack(const Gradient& gradient) const {
  return {Pack(gradient.top), Pack(gradient.middle), Pack(gradient.bottom)};
}

Quad Painter::Place(const Rect& rect) const {
  Quad quad{};
  quad.right = place_.right.Xy();
  quad.up = place_.up.Xy();
  quad.center = (place_ * Vec3(rect.Center())).Xy();
  quad.half = rect.Size() / 2;
  quad.clip = clip_;
  return quad;
}

void Painter::Add(Batch::Kind kind, int texture, const Quad& quad) {
  if (!IsOutside(bounds_, quad)) list_.Add(kind, texture, quad);
}

void Painter::DrawShape(const Shape& shape) {
  if (shape.rect.width <= 0 || shape.rect.height <= 0) return;
  Quad quad = Place(shape.rect);
  const float largest = std::min(quad.half.x, quad.half.y);
  const Corners& radius = shape.radius;
  quad.corners = {std::min(radius.topLeft, largest), std::min(radius.topRight, largest),
                  std::min(radius.bottomRight, largest), std::min(radius.bottomLeft, largest)};
  quad.border = shape.borderWidth;
  quad.softness = shape.softness;
  quad.dash = shape.dash;
  quad.fill = Pack(shape.fill);
  quad.edge = Pack(shape.border);
  Add(shape.dash > 0 ? Batch::DashedBox : Batch::Box, 0, quad);
}

void Painter::DrawPicture(const Picture& picture, const Rect& rect, Vec2 shownSize, const PicturePart& part,
                          float sweep) {
  if (!picture || rect.width <= 0 || rect.height <= 0 || sweep <= 0) return;
  const auto pixels = [&](float size, float unitPixels) {
    return static_cast<int>(std::lround(size * scale_ * RoundSize(unitPixels)));
  };
  const Textures::Place place = textures_.Find(picture, pixels(shownSize.x, pixels_.x), pixels(shownSize.y, pixels_.y));
  Quad quad = Place(rect);
  const float width = place.right - place.left;
  const float height = place.bottom - place.top;
  quad.corners = {place.left + width * part.left, place.top + height * part.top, place.left + width * part.right,
                  place.top + height * part.bottom};
  quad.fill[0] = Pack(Color());
  quad.border = sweep;
  if (part == PicturePart() && place.texture < Textures::firstOwn) {
    // One more pixel on every side is empty: it smoothes the edge.
    const Vec2 pixel{rect.width / (width * Textures::pageSize), rect.height / (height * Textures::pageSize)};
    constexpr float texel = 1.0f / Textures::pageSize;
    quad.half += pixel;
    quad.corners = {quad.corners[0] - texel, quad.corners[1] - texel, quad.corners[2] + texel, quad.corners[3] + texel};
  }
  Add(sweep < 1 ? Batch::RadialPicture : Batch::Picture, place.texture, quad);
}

void Painter::DrawLine(const TextLayout& layout, const TextLayout::Line& line, Vec2 place, const Color* color) {
  const float rounded = RoundSize(pixels_.y);
  const float perUnit = scale_ * rounded;  // pixels of the rendered glyphs
  const bool isSharp = isUpright_ && rounded == 1 && std::abs(pixels_.y - 1) < 0.001f;
  for (std::size_t i = line.begin; i < line.end; ++i) {
    const TextLayout::Placed& placed = layout.glyphs[i];
    const TextLayout::Look& look = layout.looks[placed.look];
    Vec2 pen = place + Vec2{placed.x, placed.rise};
    int phase = 0;
    if (isSharp) {
      // To whole pixels upward, to quarters sideways.
      const Vec2 onScreen = (place_ * Vec3(pen)).Xy() * scale_;
      const float quarters = std::round(onScreen.x * 4);
      const float whole = std::floor(quarters / 4);
      phase = static_cast<int>(quarters - whole * 4);
      pen += (Vec2{whole, std::round(onScreen.y)} - onScreen) / scale_;
    }
    const Textures::GlyphPlace glyph = textures_.Find(placed.glyph, placed.size * perUnit, phase);
    if (glyph.texture < 0) continue;
    constexpr float texel = 1.0f / Textures::pageSize;
    const Rect rect{pen.x + static_cast<float>(glyph.x - 1) / perUnit,
                    pen.y + static_cast<float>(glyph.y - glyph.height - 1) / perUnit,
                    static_cast<float>(glyph.width + 2) / perUnit, static_cast<float>(glyph.height + 2) / perUnit};
    Quad quad = Place(rect);
    quad.corners = {glyph.left - texel, glyph.top - texel, glyph.right + texel, glyph.bottom + texel};
    quad.border = 1;
    quad.fill[0] = color ? PackFaded(*color) : look.hasColor ? PackFaded(look.color) : Pack(Color());
    Add(Batch::Picture, glyph.texture, quad);
  }
}

}  // namespace veloria
