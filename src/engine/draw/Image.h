#pragma once

#include <array>

#include "engine/draw/Graphic.h"
#include "engine/draw/Picture.h"

namespace veloria {

// The direction in which a partly filled picture is filled. Radial pictures begin at the top and fill clockwise.
enum class FillMethod { Horizontal, RightToLeft, Vertical, Radial };
constexpr auto EnumNames(FillMethod) { return std::array{"Horizontal", "RightToLeft", "Vertical", "Radial"}; }

// A picture in the object's rectangle. Without a picture it is a plain box in the image's colour.
class Image : public Graphic {
 public:
  Picture picture;
  Fraction fillAmount = 1;
  FillMethod fillMethod = FillMethod::Horizontal;
  bool keepsRatio = true;   // whether the picture keeps its proportions, and isn't stretched to fill the rectangle
  bool isMirrored = false;  // whether the picture is mirrored when the game is in English, as arrows are
  // The widths of the picture's left, top, right and bottom edges, in the picture's units. These edges keep their size
  // when the picture is stretched.
  std::array<float, 4> slices{};
  float tileSize = 0;  // if the picture is repeated like tiles, the width of one tile; otherwise 0
  // If above 0, a drawing is rendered in exactly two sizes: its own, and one that is this many times as large. Both are
  // made at once, so a view with many pictures can be enlarged without a pause.
  float finest = 0;
  // If above 0, the most pixels that a drawing is rendered with on its longer side. A large picture without fine
  // details is enlarged beyond them, and leaves room for other pictures on the textures.
  float mostPixels = 0;
  // Whether the picture's outermost pixels are continued to the edges of a window that is larger than the canvas.
  bool goesOn = false;

  // The part of the object's rectangle that the picture fills. It can be smaller if the picture isn't stretched.
  Rect ShownRect() const;
  void Draw(Painter& painter) override;
  Vec2 PreferredSize() const override { return picture.Size(); }
  static void Describe(Type& type);

 private:
  void DrawTiles(Painter& painter, const Rect& given) const;
  void DrawSlices(Painter& painter, const Rect& rect) const;
  void DrawBeyond(Painter& painter, const Rect& rect) const;
  // Draws the picture in nine parts. `columns` and `rows` tell where the picture is cut, as fractions of its size, and
  // `xs` and `ys` where these cuts lie in the object's rectangle. All are measured from the left and from the top.
  using Cuts = std::array<float, 4>;
  void DrawNine(Painter& painter, Vec2 shownSize, const Cuts& columns, const Cuts& rows, const Cuts& xs,
                const Cuts& ys) const;

  LastPlace last_;
};

// Shows a picture that code has painted, or only a part of a picture. Without a picture the object shows nothing.
class RawImage : public Graphic {
 public:
  Picture texture;
  Rect textureRect{0, 0, 1, 1};  // which part of the picture is shown, in fractions of its size from the lower left

  void Draw(Painter& painter) override;
  Vec2 PreferredSize() const override { return texture.Size(); }
  static void Describe(Type& type);

 private:
  LastPlace last_;
};

}  // namespace veloria
