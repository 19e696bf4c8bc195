/*
 * Draws pictures by handing the `Painter` rectangles, each with the part of the picture that it
 * shows. `Image::Draw` tries tiles first, then slices, then continued edges. These three ways
 * ignore the fill and the mirroring; otherwise the picture or a plain box is drawn once.
 * Rectangles count y upward, but picture parts count from the top, so vertical values are turned
 * over on the way.
 */
#include "engine/draw/Image.h"

#include <cmath>

#include "engine/Describe.h"
#include "engine/draw/Painter.h"

namespace veloria {

VELORIA_COMPONENT(Image)
VELORIA_COMPONENT(RawImage)

Rect Image::ShownRect() const {
  const Rect rect = GetObject().LocalRect();
  if (!picture || !keepsRatio) return rect;
  const Vec2 own = picture.Size();
  // The smaller ratio makes the whole picture fit: one of 200 by 100 in a rectangle of 300 by 300
  // is scaled by 1.5 to 300 by 150, with 75 units left free above and below.
  const Vec2 size = own * std::min(rect.width / own.x, rect.height / own.y);
  return {rect.Center().x - size.x / 2, rect.Center().y - size.y / 2, size.x, size.y};
}

void Image::Draw(Painter& painter) {
  Rect rect = GetObject().LocalRect();
  if (tileSize > 0 && picture) return DrawTiles(painter, rect);
  if (picture && slices != decltype(slices){}) return DrawSlices(painter, rect);
  rect = ShownRect();
  if (picture && goesOn) return DrawBeyond(painter, rect);
  // Taken before the rectangle is cut, so that a bar that fills up keeps asking for the same
  // rendered size.
  const Vec2 shownSize = rect.Size();
  PicturePart part;
  float sweep = 1;
  switch (fillMethod) {
    case FillMethod::Horizontal:
      part.right = fillAmount;
      break;
    case FillMethod::RightToLeft:
      part.left = 1 - fillAmount;
      break;
    case FillMethod::Vertical:
      part.top = 1 - fillAmount;
      break;
    case FillMethod::Radial:
      sweep = fillAmount;
      break;
  }
  // With a fill of 0.25 and a width of 200, `Horizontal` keeps the left 50 units, and
  // `RightToLeft` begins at 150. `y` stays, so `Vertical` fills from the bottom upward.
  rect = {rect.x + part.left * rect.width, rect.y, rect.width * (part.right - part.left),
          rect.height * (part.bottom - part.top)};
  // Must come after the rectangle is cut, because its width would be negative with swapped sides.
  if (isMirrored) std::swap(part.left, part.right);
  if (picture) {
    painter.DrawPicture(picture, {.rect = rect,
                                  .shownSize = shownSize,
                                  .part = part,
                                  .sweep = sweep,
                                  .finest = finest,
                                  .mostPixels = mostPixels,
                                  .last = &last_});
  } else {
    painter.DrawShape({.rect = rect});
  }
}

void Image::DrawTiles(Painter& painter, const Rect& given) const {
  const Vec2 own = picture.Size();
  const Vec2 tile = own * (tileSize / own.x);
  // Windows that are larger than the canvas show more of a tiled picture. Only whole tiles are added there, so that the
  // tiles on the canvas keep their positions.
  const Rect whole = painter.ExtendBeyondCanvas(given);
  // If the window reaches 130 units further left and a tile is 100 wide, two whole tiles are
  // added, and `left` is 200.
  const float left = std::ceil((given.x - whole.x) / tile.x) * tile.x;
  const float above = std::ceil((whole.y + whole.height - given.y - given.height) / tile.y) * tile.y;
  const Rect rect{given.x - left, whole.y, whole.x + whole.width - given.x + left,
                  given.y + given.height + above - whole.y};
  for (float y = 0; y < rect.height; y += tile.y) {
    for (float x = 0; x < rect.width; x += tileSize) {
      // The last tiles of a row or column are cut off, not squeezed, because `part` shrinks with
      // them.
      const Vec2 size{std::min(tile.x, rect.width - x), std::min(tile.y, rect.height - y)};
      painter.DrawPicture(picture, {.rect = {rect.x + x, rect.y + rect.height - y - size.y, size.x, size.y},
                                    .shownSize = tile,
                                    .part = {0, 0, size.x / tile.x, size.y / tile.y}});
    }
  }
}

void Image::DrawSlices(Painter& painter, const Rect& rect) const {
  const auto [left, top, right, bottom] = slices;
  const Vec2 own = picture.Size();
  // If a picture 100 wide with side edges of 20 fills a width of 300, it is cut at 0.2 and 0.8,
  // and its middle is stretched from 60 units to 260.
  DrawNine(painter, own, {0, left / own.x, 1 - right / own.x, 1}, {0, top / own.y, 1 - bottom / own.y, 1},
           {rect.x, rect.x + left, rect.x + rect.width - right, rect.x + rect.width},
           {rect.y + rect.height, rect.y + rect.height - top, rect.y + bottom, rect.y});
}

void Image::DrawBeyond(Painter& painter, const Rect& rect) const {
  const Rect whole = painter.ExtendBeyondCanvas(rect);
  // Leaves out the picture's outermost pixels, because these are often filled only in part, and would be seen as a line
  // when they are continued to the window's edges.
  constexpr float cut = 0.006f;
  const Vec2 edge = rect.Size() * cut;
  // The outer columns and rows run from `cut` to `cut` in the picture, so a single line of it is
  // stretched outward.
  DrawNine(painter, rect.Size(), {cut, cut, 1 - cut, 1 - cut}, {cut, cut, 1 - cut, 1 - cut},
           {whole.x, rect.x + edge.x, rect.x + rect.width - edge.x, whole.x + whole.width},
           {whole.y + whole.height, rect.y + rect.height - edge.y, rect.y + edge.y, whole.y});
}

void Image::DrawNine(Painter& painter, Vec2 shownSize, const Cuts& columns, const Cuts& rows, const Cuts& xs,
                     const Cuts& ys) const {
  for (std::size_t row = 0; row < 3; ++row) {
    for (std::size_t column = 0; column < 3; ++column) {
      painter.DrawPicture(picture,
                          {.rect = {xs[column], ys[row + 1], xs[column + 1] - xs[column], ys[row] - ys[row + 1]},
                           .shownSize = shownSize,
                           .part = {columns[column], rows[row], columns[column + 1], rows[row + 1]}});
    }
  }
}

void Image::Describe(Type& type) {
  Graphic::Describe(type);
  VELORIA_FIELDS(Image, picture, fillAmount, fillMethod, keepsRatio, isMirrored, tileSize, finest, mostPixels, goesOn);
  type.Attribute<Image>("slices", [](Image& image, const FieldContext& context, const std::string& text) {
    std::vector<float> widths;
    ReadField(context, &text, widths);
    if (widths.size() == 1) widths.resize(4, widths[0]);
    // `slices` has room for exactly four widths, in the order left, top, right, bottom, and the
    // copy below writes as many as were read.
    if (widths.size() != 4) context.Fail("slices are one or four widths, not \"" + text + "\"");
    std::copy(widths.begin(), widths.end(), image.slices.begin());
  });
}

void RawImage::Draw(Painter& painter) {
  if (!texture) return;
  const Rect rect = GetObject().LocalRect();
  const Rect& shown = textureRect;
  const Vec2 whole{rect.width / shown.width, rect.height / shown.height};
  // `textureRect` counts from below: with y 0 and height 0.25, the part reaches from 0.75 to 1,
  // measured from the top.
  painter.DrawPicture(texture, {.rect = rect,
                                .shownSize = whole,
                                .part = {shown.x, 1 - shown.y - shown.height, shown.x + shown.width, 1 - shown.y},
                                .last = &last_});
}

void RawImage::Describe(Type& type) {
  Graphic::Describe(type);
  VELORIA_FIELDS(RawImage, texture);
}

}  // namespace veloria
