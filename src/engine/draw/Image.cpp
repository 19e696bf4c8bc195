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
  const Vec2 size = own * std::min(rect.width / own.x, rect.height / own.y);
  return {rect.Center().x - size.x / 2, rect.Center().y - size.y / 2, size.x, size.y};
}

void Image::Draw(Painter& painter) {
  Rect rect = GetObject().LocalRect();
  if (tileSize > 0 && picture) return DrawTiles(painter, rect);
  if (picture && slices != decltype(slices){}) return DrawSlices(painter, rect);
  rect = ShownRect();
  if (picture && goesOn) DrawBeyond(painter, rect);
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
  rect = {rect.x + part.left * rect.width, rect.y, rect.width * (part.right - part.left),
          rect.height * (part.bottom - part.top)};
  if (isMirrored) std::swap(part.left, part.right);
  if (picture) {
    painter.DrawPicture(picture,
                        {.rect = rect, .shownSize = shownSize, .part = part, .sweep = sweep, .finest = finest});
  } else {
    painter.DrawShape({.rect = rect});
  }
}

void Image::DrawTiles(Painter& painter, const Rect& given) const {
  const Vec2 own = picture.Size();
  const Vec2 tile = own * (tileSize / own.x);
  // Where it goes on beside the canvas, whole tiles more leave the others in their places.
  const Rect whole = painter.GoOn(given);
  const float left = std::ceil((given.x - whole.x) / tile.x) * tile.x;
  const float above = std::ceil((whole.y + whole.height - given.y - given.height) / tile.y) * tile.y;
  const Rect rect{given.x - left, whole.y, whole.x + whole.width - given.x + left,
                  given.y + given.height + above - whole.y};
  for (float y = 0; y < rect.height; y += tile.y) {
    for (float x = 0; x < rect.width; x += tileSize) {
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
  // Where the picture is cut, and where these cuts lie in the rectangle.
  const float columns[] = {0, left, own.x - right, own.x};
  const float rows[] = {0, top, own.y - bottom, own.y};
  const float xs[] = {0, left, rect.width - right, rect.width};
  const float ys[] = {0, top, rect.height - bottom, rect.height};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      painter.DrawPicture(picture, {.rect = {rect.x + xs[column], rect.y + rect.height - ys[row + 1],
                                             xs[column + 1] - xs[column], ys[row + 1] - ys[row]},
                                    .shownSize = own,
                                    .part = {columns[column] / own.x, rows[row] / own.y, columns[column + 1] / own.x,
                                             rows[row + 1] / own.y}});
    }
  }
}

void Image::DrawBeyond(Painter& painter, const Rect& rect) const {
  const Rect whole = painter.GoOn(rect);
  const Vec2 pixel{1 / picture.Size().x, 1 / picture.Size().y};
  const auto draw = [&](const Rect& strip, const PicturePart& edge) {
    painter.DrawPicture(picture, {.rect = strip, .shownSize = rect.Size(), .part = edge});
  };
  const float right = rect.x + rect.width;
  const float top = rect.y + rect.height;
  draw({whole.x, rect.y, rect.x - whole.x, rect.height}, {0, 0, pixel.x, 1});
  draw({right, rect.y, whole.x + whole.width - right, rect.height}, {1 - pixel.x, 0, 1, 1});
  draw({rect.x, whole.y, rect.width, rect.y - whole.y}, {0, 1 - pixel.y, 1, 1});
  draw({rect.x, top, rect.width, whole.y + whole.height - top}, {0, 0, 1, pixel.y});
}

void Image::Describe(Type& type) {
  Graphic::Describe(type);
  VELORIA_FIELDS(Image, picture, fillAmount, fillMethod, keepsRatio, isMirrored, tileSize, finest, goesOn);
  type.Attribute<Image>("slices", [](Image& image, const FieldContext& context, const std::string& text) {
    std::vector<float> widths;
    ReadField(context, &text, widths);
    if (widths.size() == 1) widths.resize(4, widths[0]);
    if (widths.size() != 4) context.Fail("slices are one or four widths, not \"" + text + "\"");
    std::copy(widths.begin(), widths.end(), image.slices.begin());
  });
}

void RawImage::Draw(Painter& painter) {
  if (!texture) return;
  const Rect rect = GetObject().LocalRect();
  const Rect& shown = textureRect;
  const Vec2 whole{rect.width / shown.width, rect.height / shown.height};
  painter.DrawPicture(texture, {.rect = rect,
                                .shownSize = whole,
                                .part = {shown.x, 1 - shown.y - shown.height, shown.x + shown.width, 1 - shown.y}});
}

void RawImage::Describe(Type& type) {
  Graphic::Describe(type);
  type.Field("texture", &RawImage::texture);
}

}  // namespace veloria
