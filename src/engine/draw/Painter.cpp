#include "engine/draw/Painter.h"

#include <algorithm>
#include <cmath>

#include "engine/Contain.h"
#include "engine/World.h"

namespace veloria {

namespace {

// Pictures and letters are rendered only at a few scales, so that one that grows or shrinks needn't be rendered anew in
// each frame. This function rounds a scale to one of these. The larger scale of both directions counts, so a card that
// turns over keeps its picture.
float RoundSize(Vec2 scales) {
  const float scale = std::max(scales.x, scales.y);
  if (scale > 0.98f && scale < 1.1f) return 1;
  if (scale < 0.25f) return 0.25f;
  if (scale < 1) return std::ceil(scale * 4 - 0.05f) / 4;
  return std::ceil(scale * 2 - 0.05f) / 2;
}

// The area, in square canvas units, from which a box is drawn in several parts, because that saves work. For shadows,
// the limit is twice as high.
constexpr float large = 40'000;

std::uint32_t ToBytes(Color color) {
  const auto byte = [](float part) { return static_cast<std::uint32_t>(Clamp01(part) * 255 + 0.5f); };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

constexpr Bounds ToBounds(const Rect& rect) { return {rect.x, rect.y, rect.x + rect.width, rect.y + rect.height}; }

bool IsWithin(const Bounds& inner, const Bounds& outer) {
  return inner.left >= outer.left && inner.right <= outer.right && inner.bottom >= outer.bottom &&
         inner.top <= outer.top;
}

bool IsApart(const Bounds& a, const Bounds& b) {
  return a.right < b.left || a.left > b.right || a.top < b.bottom || a.bottom > b.top;
}

std::array<float, 4> ToRadii(const Corners& radius, Vec2 half) {
  const float largest = std::min(half.x, half.y);
  return {std::min(radius.topLeft, largest), std::min(radius.topRight, largest), std::min(radius.bottomRight, largest),
          std::min(radius.bottomLeft, largest)};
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
  shape.corners = ToRadii(clip.radius, shape.half);
  shape.outer = static_cast<float>(clip.outer);
  shape.isUpright = clip.fade.isUpright ? 1 : 0;
  const auto steepness = [](float length) { return length > 0 ? 1 / length : 0; };
  shape.fade = {steepness(clip.fade.low), steepness(clip.fade.high)};
  return shape;
}

}  // namespace

void Painter::Draw(const DrawOrder& order, float scale, const Bounds& view, const Graphic* moving) {
  scale_ = scale;
  view_ = view;
  const auto middle = [scale](float canvas) { return static_cast<float>(std::lround(canvas * scale) % 2) / 2; };
  middle_ = {middle(canvasBounds.right - canvasBounds.left), middle(canvasBounds.top - canvasBounds.bottom)};
  list_.Clear();
  for (const DrawOrder::Clip& clip : order.clips) {
    if (list_.Clips().size() < DrawList::maxClips) list_.AddClip(ToShape(clip));
  }
  for (const DrawOrder::Entry& entry : order.entries) {
    list_.Begin(*entry.graphic, entry.graphic == moving);
    const Color& color = entry.graphic->color;
    tint_ = color.WithAlpha(color.a * entry.opacity);
    if (tint_.a <= 0 || entry.clip >= DrawList::maxClips) continue;
    own_ = entry.place;
    edge_ = entry.edge;
    clip_ = static_cast<float>(entry.clip);
    bounds_ = entry.clip < 0 ? view_ : ToBounds(order.clips[entry.clip].bounds);
    safe_ = entry.clip < 0 ? Bounds::Everywhere() : ToBounds(order.clips[entry.clip].safe);
    Within({});
    Contain(*entry.graphic, "Draw", [&] { entry.graphic->Draw(*this); });
  }
}

void Painter::Within(const Matrix& inner) {
  place_ = own_ * inner;
  pixels_ = {place_.right.Length(), place_.up.Length()};
  isUpright_ = place_.right.y == 0 && place_.up.x == 0 && place_.right.x > 0 && place_.up.y > 0;
}

std::uint32_t Painter::Pack(Color color) const { return ToBytes(color * tint_); }
std::uint32_t Painter::PackFaded(Color color) const { return ToBytes(color.WithAlpha(color.a * tint_.a)); }

std::array<std::uint32_t, 3> Painter::Pack(const Gradient& gradient) const {
  return {Pack(gradient.top), Pack(gradient.middle), Pack(gradient.bottom)};
}

Rect Painter::Inner(const Rect& rect, const Corners& radius, float border) {
  const std::array<float, 4> radii = ToRadii(radius, rect.Size() / 2);
  const float largest = *std::max_element(radii.begin(), radii.end());
  const float away = border + 1;
  const float inset = std::max(away, largest - (largest - away) * 0.7071f);
  return {rect.x + inset, rect.y + inset, rect.width - inset * 2, rect.height - inset * 2};
}

Quad Painter::Place(const Rect& rect) const {
  Quad quad{};
  quad.right = place_.right.Xy();
  quad.up = place_.up.Xy();
  quad.center = (place_ * Vec3(rect.Center())).Xy();
  quad.half = rect.Size() / 2;
  quad.from = quad.half * -1;
  quad.to = quad.half;
  quad.clip = clip_;
  return quad;
}

void Painter::KeepToPixels(Quad& quad, Vec2 rendered, LastPlace& last) const {
  // A picture is aligned to whole pixels after it hasn't moved for this number of frames. In a shorter time it may
  // still be moving slowly, or under a finger.
  constexpr int pause = 6;
  const std::int64_t frame = Time::Frame();
  const Bounds area = BoundsOf(quad);
  const bool wasSeen = std::exchange(last.drawnIn, frame) + 1 == frame;
  if (std::exchange(last.area, area) != area && wasSeen) last.movedIn = frame;
  const Vec2 shown = quad.half * pixels_ * (2 * scale_);
  if (frame < last.movedIn + pause || !isUpright_) return;
  if (std::abs(shown.x - rendered.x) >= 1 || std::abs(shown.y - rendered.y) >= 1) return;
  const Vec2 corner = quad.center * scale_ + middle_ - rendered / 2;
  quad.center = (Vec2{std::round(corner.x), std::round(corner.y)} + rendered / 2 - middle_) / scale_;
  quad.half = quad.half * Vec2{rendered.x / shown.x, rendered.y / shown.y};
}

void Painter::Add(Batch::Kind kind, int texture, Quad quad) {
  const Bounds covered = BoundsOf(quad);
  if (IsApart(covered, bounds_)) return;
  if (IsWithin(covered, safe_)) quad.clip = -1;
  if (texture >= 0 && texture < Textures::firstOwn) {
    quad.softness = static_cast<float>(texture % Textures::pagesTogether);
    texture /= Textures::pagesTogether;
  }
  // A clipping shape smoothes its edge, so it shows a little of the pixels that lie across this edge.
  list_.Add(kind, texture, quad, bounds_.Grown(1 / scale_));
}

void Painter::AddAround(Batch::Kind kind, const Quad& quad, Vec2 from, Vec2 to) {
  const auto add = [&](Vec2 partFrom, Vec2 partTo) {
    Quad part = quad;
    part.from = partFrom;
    part.to = partTo;
    if (partFrom.x < partTo.x && partFrom.y < partTo.y) Add(kind, -1, part);
  };
  from = {std::max(from.x, quad.from.x), std::max(from.y, quad.from.y)};
  to = {std::min(to.x, quad.to.x), std::min(to.y, quad.to.y)};
  add(quad.from, {quad.to.x, from.y});
  add({quad.from.x, to.y}, quad.to);
  add({quad.from.x, from.y}, {from.x, to.y});
  add({to.x, from.y}, {quad.to.x, to.y});
}

Rect Painter::ExtendBeyondCanvas(const Rect& rect) const {
  if (clip_ >= 0 || !isUpright_) return rect;
  constexpr float almost = 0.5f;
  const Vec2 origin = (place_ * Vec3()).Xy();
  Vec2 from = origin + rect.Corner() * pixels_;
  Vec2 to = from + rect.Size() * pixels_;
  if (from.x > canvasBounds.left + almost || to.x < canvasBounds.right - almost) return rect;
  from.x = std::min(from.x, view_.left);
  to.x = std::max(to.x, view_.right);
  if (from.y <= -edge_ + almost) from.y = std::min(from.y, view_.bottom);
  if (to.y >= edge_ - almost) to.y = std::max(to.y, view_.top);
  const Vec2 corner{(from.x - origin.x) / pixels_.x, (from.y - origin.y) / pixels_.y};
  return {corner.x, corner.y, (to.x - from.x) / pixels_.x, (to.y - from.y) / pixels_.y};
}

void Painter::DrawShape(const Shape& given) {
  const auto isClear = [](const Gradient& colors) {
    return colors.top.a <= 0 && colors.middle.a <= 0 && colors.bottom.a <= 0;
  };
  if (given.rect.width <= 0 || given.rect.height <= 0) return;
  Shape shape = given;
  shape.rect = ExtendBeyondCanvas(shape.rect);
  if (isClear(shape.fill) && (shape.borderWidth <= 0 || isClear(shape.border))) return;
  Quad quad = Place(shape.rect);
  quad.corners = ToRadii(shape.radius, quad.half);
  quad.border = shape.borderWidth;
  quad.softness = shape.softness;
  quad.dash = shape.dash;
  quad.fill = Pack(shape.fill);
  if (shape.borderWidth > 0) quad.edge = Pack(shape.border);
  // Enlarges the rectangle to have room for the shape's soft edge, and for one more pixel that smoothes the edge.
  const float pixel = 1 / scale_;
  const Vec2 growth{shape.softness + pixel / std::max(pixels_.x, 0.05f),
                    shape.softness + pixel / std::max(pixels_.y, 0.05f)};
  quad.from = quad.from - growth;
  quad.to = quad.to + growth;

  if (shape.softness > 0) return DrawSoftShape(shape, quad);
  const bool isSolid = std::ranges::all_of(quad.fill, [](std::uint32_t color) { return color >> 24 == 255; });
  if (isSolid && isUpright_ && clip_ < 0 && quad.corners == decltype(quad.corners){} &&
      IsWithin(view_, BoundsOf(quad))) {
    // If a solid shape fills the whole view, as pages do, everything that was drawn before is hidden, and needn't be
    // sent to the graphics card.
    list_.Forget();
  }
  const Batch::Kind kind = shape.dash > 0 ? Batch::DashedBox : Batch::Box;
  // Most pixels of a large box lie inside its border. This inner part is drawn as a plain rectangle, which costs less
  // than one with edges.
  const Rect inner = Inner(shape.rect, shape.radius, shape.borderWidth);
  if (!isUpright_ || inner.width * inner.height < large) return Add(kind, -1, quad);
  const Vec2 from = inner.Corner() - shape.rect.Center();
  const Vec2 to = from + inner.Size();
  AddAround(kind, quad, from, to);
  if (isClear(shape.fill)) return;
  quad.from = from;
  quad.to = to;
  Add(Batch::Plain, -1, quad);
}

// Draws a shape with a blurred edge, such as a shadow. Small ones are kept as pictures, so that the shadows of many
// cards are drawn together with the cards.
void Painter::DrawSoftShape(const Shape& shape, Quad quad) {
  const Vec2 size = shape.rect.Size();
  if (size.x * size.y >= large * 2) {
    const Vec2 from = shape.hidden.Corner() - shape.rect.Center();
    // If the shape above this shadow is transparent, the shadow is seen through it, and must be drawn completely.
    const bool hides = isUpright_ && tint_.a >= 1 && shape.hidden.width > 0 && shape.hidden.height > 0;
    if (!hides) return Add(Batch::SoftBox, -1, quad);
    return AddAround(Batch::SoftBox, quad, from, from + shape.hidden.Size());
  }
  const auto pixels = [this](float units) { return static_cast<int>(std::lround(units * scale_)); };
  const Textures::Place place = textures_.Find(
      {pixels(size.x),
       pixels(size.y),
       std::max(1, pixels(shape.softness)),
       {pixels(quad.corners[0]), pixels(quad.corners[1]), pixels(quad.corners[2]), pixels(quad.corners[3])}});
  quad.half = quad.half + Vec2{shape.softness, shape.softness};
  quad.from = quad.half * -1;
  quad.to = quad.half;
  quad.corners = {place.left, place.top, place.right, place.bottom};
  quad.border = 1;
  quad.softness = 0;
  quad.dash = -1;
  Add(Batch::Picture, place.texture, quad);
}

void Painter::DrawPicture(const Picture& picture, const PictureShape& shape) {
  const Rect& rect = shape.rect;
  const PicturePart& part = shape.part;
  if (!picture || rect.width <= 0 || rect.height <= 0 || shape.sweep <= 0) return;
  const Vec2 shownSize = shape.shownSize == Vec2() ? rect.Size() : shape.shownSize;
  const auto find = [&](float size) {
    Vec2 pixels = shownSize * (scale_ * size);
    const float most = shape.mostPixels;
    if (most > 0) pixels = pixels * std::min(1.0f, most / std::max(pixels.x, pixels.y));
    return textures_.Find(picture, static_cast<int>(std::lround(pixels.x)), static_cast<int>(std::lround(pixels.y)));
  };
  Textures::Place place = find(shape.finest > 0 ? 1 : RoundSize(pixels_));
  if (shape.finest > 1) {
    // A picture that can be enlarged is also rendered in a larger size. This size is limited, so that three such
    // pictures fit beside each other on a texture's page, and a view with many pictures needs few pages.
    constexpr float largest = Textures::pageSize / 3 - 2;
    const float own = std::max(shownSize.x, shownSize.y) * scale_;
    const Textures::Place finest = find(std::clamp(largest / own, 1.0f, shape.finest));
    if (std::max(pixels_.x, pixels_.y) > 1.1f) place = finest;
  }
  Quad quad = Place(rect);
  const float width = place.right - place.left;
  const float height = place.bottom - place.top;
  quad.corners = {place.left + width * part.left, place.top + height * part.top, place.left + width * part.right,
                  place.top + height * part.bottom};
  quad.fill[0] = Pack(shape.tint);
  quad.border = shape.sweep;
  quad.dash = -1;
  if (place.texture < Textures::firstOwn) {
    constexpr float half = 0.5f / Textures::pageSize;
    const Vec2 rendered = Vec2{width, height} * Textures::pageSize;
    const bool isMirrored = part == PicturePart{.left = 1, .right = 0};
    const bool isWhole = part == PicturePart() || isMirrored;
    if (isWhole && shape.last) KeepToPixels(quad, rendered, *shape.last);
    const Vec2 pixel{quad.half.x * 2 / (std::abs(part.right - part.left) * rendered.x),
                     quad.half.y * 2 / ((part.bottom - part.top) * rendered.y)};
    if (isWhole && std::max(pixel.x * pixels_.x, pixel.y * pixels_.y) * scale_ < 1.5f) {
      // Each picture has a row of empty pixels around it. The inner half of this row smoothes the edge, and the outer
      // half is left out, because the graphics card would mix it with neighbouring pictures.
      quad.half += pixel / 2;
      quad.from = quad.half * -1;
      quad.to = quad.half;
      const float side = isMirrored ? -half : half;
      quad.corners = {quad.corners[0] - side, quad.corners[1] - half, quad.corners[2] + side, quad.corners[3] + half};
    } else {
      // Leaves out the picture's outermost half pixel. Otherwise the empty pixels around a picture would show when the
      // picture is enlarged, or as gaps when it is drawn in several parts.
      quad.corners = {std::clamp(quad.corners[0], place.left + half, place.right - half),
                      std::clamp(quad.corners[1], place.top + half, place.bottom - half),
                      std::clamp(quad.corners[2], place.left + half, place.right - half),
                      std::clamp(quad.corners[3], place.top + half, place.bottom - half)};
    }
  }
  Add(shape.sweep < 1 ? Batch::RadialPicture : Batch::Picture, place.texture, quad);
}

void Painter::DrawSpace(SpacePicture picture, const Rect& rect) {
  picture.target = Textures::firstSpace + static_cast<int>(list_.spaces.size());
  picture.width = std::max(1, static_cast<int>(std::lround(rect.width * pixels_.x * scale_)));
  picture.height = std::max(1, static_cast<int>(std::lround(rect.height * pixels_.y * scale_)));
  Quad quad = Place(rect);
  // The picture of a three-dimensional scene is turned upside down, because its rows begin at the bottom.
  quad.corners = {0, 1, 1, 0};
  quad.border = 1;
  quad.dash = -1;
  quad.fill[0] = Pack(Color());
  Add(Batch::Picture, picture.target, quad);
  list_.spaces.push_back(std::move(picture));
}

void Painter::DrawLine(const TextLayout& layout, const TextLayout::Line& line, Vec2 place, const Color* color) {
  const float rounded = RoundSize(pixels_);
  // The resolution at which the letters are rendered: pixels for each unit of the text.
  const float perUnit = scale_ * rounded;
  const bool isSharp = isUpright_ && rounded == 1 && std::abs(pixels_.y - 1) < 0.001f;
  for (std::size_t i = line.begin; i < line.end; ++i) {
    const TextLayout::Placed& placed = layout.glyphs[i];
    const TextLayout::Look& look = layout.looks[placed.look];
    Vec2 pen = place + Vec2{placed.x, placed.rise};
    int phase = 0;
    if (isSharp) {
      // Letters are placed on whole pixels vertically, and on quarters of a pixel horizontally.
      const Vec2 onScreen = (place_ * Vec3(pen)).Xy() * scale_ + middle_;
      const float quarters = std::round(onScreen.x * 4);
      const float whole = std::floor(quarters / 4);
      phase = static_cast<int>(quarters - whole * 4);
      pen += (Vec2{whole, std::round(onScreen.y)} - onScreen) / scale_;
    }
    const Textures::GlyphPlace glyph = textures_.Find(placed.glyph, placed.size * perUnit, phase);
    if (glyph.texture < 0) continue;
    // The inner half of the empty pixels around a letter is drawn, too, to smooth the letter's edge.
    constexpr float half = 0.5f / Textures::pageSize;
    const Rect rect{pen.x + (static_cast<float>(glyph.x) - 0.5f) / perUnit,
                    pen.y + (static_cast<float>(glyph.y - glyph.height) - 0.5f) / perUnit,
                    static_cast<float>(glyph.width + 1) / perUnit, static_cast<float>(glyph.height + 1) / perUnit};
    Quad quad = Place(rect);
    quad.corners = {glyph.left - half, glyph.top - half, glyph.right + half, glyph.bottom + half};
    quad.border = 1;
    quad.dash = -1;
    const Color own = look.hasColor ? look.color : tint_.WithAlpha(1);
    quad.fill[0] = PackFaded(color ? *color : glyph.isColored ? Color() : own);
    Add(Batch::Picture, glyph.texture, quad);
  }
}

}  // namespace veloria
