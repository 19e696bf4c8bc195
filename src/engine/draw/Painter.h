#pragma once

#include "engine/draw/DrawList.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Style.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Textures.h"

namespace veloria {

// A part of a picture, given in fractions of the picture's size, measured from its upper left.
struct PicturePart {
  float left = 0;
  float top = 0;
  float right = 1;
  float bottom = 1;
  bool operator==(const PicturePart&) const = default;
};

// The options for drawing a picture.
struct PictureShape {
  Rect rect;
  // the size that the whole picture would have, if only a part is drawn; 0 stands for the size of `rect`
  Vec2 shownSize;
  PicturePart part;
  float sweep = 1;  // the part of a full turn that is drawn, clockwise from the top; 1 draws the whole picture
  // if above 0, a drawing is also rendered this many times as large, so that it can be enlarged without a pause
  float finest = 0;
  Color tint;
  // where the picture was last drawn; set for pictures that are aligned to whole pixels while they don't move
  LastPlace* last = nullptr;
};

// Converts what graphics draw in their own units to rectangles on the canvas.
class Painter {
 public:
  explicit Painter(Textures& textures) : textures_(textures) {}

  // Draws all graphics of a frame. `scale` is the number of pixels for a canvas unit, and `view` the area that the
  // window shows. The graphic `moving` begins a new layer.
  void Draw(const DrawOrder& order, float scale, const Bounds& view = canvasBounds, const Graphic* moving = nullptr);
  const DrawList& List() const { return list_; }

  // Moves, turns and scales everything that the graphic draws after this call. An empty matrix ends the transformation.
  void Within(const Matrix& inner);

  // The largest part of a rounded box that can be drawn as a plain rectangle, inside the border and away from the
  // corners.
  static Rect Inner(const Rect& rect, const Corners& radius, float border = 0);

  // --- Functions that graphics call while they draw. All colours are tinted by the colour of the graphic. ---
  struct Shape {
    Rect rect;
    Corners radius;
    Gradient fill;
    float borderWidth = 0;
    Gradient border;
    float dash = 0;
    float softness = 0;  // how far the shape's edge fades to both sides
    Rect hidden;         // the part of the shape that the next one will cover, so that it needn't be drawn
  };
  void DrawShape(const Shape& shape);
  // Extends a rectangle beyond the canvas, for a window that is larger than the canvas. Only backgrounds, veils and
  // bars that reach from one side to the other are extended.
  Rect GoOn(const Rect& rect) const;

  void DrawPicture(const Picture& picture, const PictureShape& shape);

  // Draws a three-dimensional scene into this rectangle, as a camera sees it. This function sets the number of the
  // picture's texture.
  void DrawSpace(SpacePicture picture, const Rect& rect);
  int FindTexture(const Picture& surface) { return textures_.FindSurface(surface, scale_); }

  // Draws one line of a text. `place` is the left end of the line's base line. A `color` takes precedence over the
  // colours of the text's tags.
  void DrawLine(const TextLayout& layout, const TextLayout::Line& line, Vec2 place, const Color* color = nullptr);

 private:
  Quad Place(const Rect& rect) const;
  // Aligns a picture that doesn't move to whole pixels on the screen. `rendered` is the number of pixels with which the
  // picture was rendered.
  void KeepToPixels(Quad& quad, Vec2 rendered, LastPlace& last) const;
  void Add(Batch::Kind kind, int texture, Quad quad);
  void DrawSoftShape(const Shape& shape, Quad quad);
  // Draws a rectangle except for a part in its middle, which is given relative to the rectangle's centre.
  void AddAround(Batch::Kind kind, const Quad& quad, Vec2 from, Vec2 to);
  std::uint32_t Pack(Color color) const;
  // gives a colour the graphic's transparency, and packs it into one number
  std::uint32_t PackFaded(Color color) const;
  std::array<std::uint32_t, 3> Pack(const Gradient& gradient) const;

  Textures& textures_;
  DrawList list_;
  float scale_ = 1;
  Vec2 middle_;  // the middle of the canvas, as a fraction of a pixel
  Bounds view_ = canvasBounds;
  float edge_ = canvasBounds.top;  // the upper edge of the page that is being drawn

  // The members below belong to the graphic that is being drawn.
  Matrix own_;    // converts the graphic's units to those of the canvas
  Matrix place_;  // the same conversion, changed by the transformation that `Within` has set
  Color tint_;
  float clip_ = -1;
  Bounds bounds_{};        // the area outside of which nothing of the graphic is drawn
  Bounds safe_{};          // the area within which nothing of the graphic is cut off
  Vec2 pixels_;            // how many pixels a local unit has along both axes
  bool isUpright_ = true;  // whether the graphic is neither turned nor slanted
};

}  // namespace veloria
