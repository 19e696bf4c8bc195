#pragma once

#include <array>

#include "engine/draw/Graphic.h"
#include "engine/draw/Picture.h"

namespace veloria {

// Where a partly filled picture begins. Radial: from the top, clockwise.
enum class FillMethod { Horizontal, RightToLeft, Vertical, Radial };
constexpr auto EnumNames(FillMethod) { return std::array{"Horizontal", "RightToLeft", "Vertical", "Radial"}; }

// A picture in the object's rectangle. Without a picture it is a plain box of its colour.
class Image : public Graphic {
 public:
  Picture picture;
  Fraction fillAmount = 1;
  FillMethod fillMethod = FillMethod::Horizontal;
  bool keepsRatio = true;   // fits into the rectangle instead of stretching
  bool isMirrored = false;  // signs that point the other way in English
  // Widths at the left, top, right and bottom, in the picture's units, that keep their size when it is stretched.
  std::array<float, 4> slices{};
  float tileSize = 0;  // above 0: repeats the picture at this width
  // Above 0: the drawing is rendered in its own size and up to so many times as large, both at once, and in no other;
  // so a view full of pictures can be enlarged without a pause.
  float finest = 0;
  bool goesOn = false;  // its outermost pixels go on to the edges of a window of another shape

  // The part of the object's rectangle that the picture takes.
  Rect ShownRect() const;
  void Draw(Painter& painter) override;
  Vec2 PreferredSize() const override { return picture.Size(); }
  static void Describe(Type& type);

 private:
  void DrawTiles(Painter& painter, const Rect& given) const;
  void DrawSlices(Painter& painter, const Rect& rect) const;
  void DrawBeyond(Painter& painter, const Rect& rect) const;
  // Draws it in nine parts. Where it is cut, in parts of it, and where these cuts lie; from the left and from the top.
  using Cuts = std::array<float, 4>;
  void DrawNine(Painter& painter, Vec2 shownSize, const Cuts& columns, const Cuts& rows, const Cuts& xs,
                const Cuts& ys) const;

  LastPlace last_;
};

// Pixels that code paints, or a part of a picture. Without any there is nothing to see.
class RawImage : public Graphic {
 public:
  Picture texture;
  Rect textureRect{0, 0, 1, 1};  // the part that is shown, from the lower left

  void Draw(Painter& painter) override;
  Vec2 PreferredSize() const override { return texture.Size(); }
  static void Describe(Type& type);

 private:
  LastPlace last_;
};

}  // namespace veloria
