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
  // If only a part of the picture is drawn, the size that the whole picture would have. 0 stands for the size of
  // `rect`.
  Vec2 shownSize;
  PicturePart part;
  float sweep = 1;  // for round pictures that are only partly shown: the part of a full turn, clockwise from the top
  // If above 0, a drawing is also rendered this many times as large, so that it can be enlarged without a pause.
  float finest = 0;
  // If above 0, the most pixels that a drawing is rendered with on its longer side, however large it is shown.
  float mostPixels = 0;
  Color tint;
  // For pictures that are aligned to whole pixels while they don't move: where the picture was last drawn.
  LastPlace* last = nullptr;
};

// Draws all graphics of a frame: they draw shapes, pictures and texts in the units of their objects, and this class
// converts these to rectangles on the canvas.
class Painter {
 public:
  explicit Painter(Textures& textures) : textures_(textures) {}

  // Draws all graphics of a frame. `scale` is the number of pixels for a canvas unit, and `view` is the area that the
  // window shows. `moving` is the lowest graphic that keeps moving; it begins a new layer, so that everything below it
  // needn't be drawn again.
  void Draw(const DrawOrder& order, float scale, const Bounds& view = canvasBounds, const Graphic* moving = nullptr);
  const DrawList& List() const { return list_; }

  // Lets a graphic move, turn and scale everything that it draws after this call. An empty matrix ends this.
  void Within(const Matrix& inner);

  // The largest rectangle inside the border and the rounded corners of a box.
  static Rect Inner(const Rect& rect, const Corners& radius, float border = 0);

  // --- Functions that graphics call while they draw. All colours are tinted by the colour of the graphic. ---
  struct Shape {
    Rect rect;
    Corners radius;
    Gradient fill;
    float borderWidth = 0;
    Gradient border;
    float dash = 0;
    float softness = 0;  // the width over which the shape's edge is blurred, on both sides
    Rect hidden;         // the part of the shape that needn't be drawn, because the next shape covers it
  };
  void DrawShape(const Shape& shape);
  // Extends a rectangle beyond the canvas if the window is larger than the canvas. Only things that reach from one side
  // of the canvas to the other, such as backgrounds and bars, are extended.
  Rect ExtendBeyondCanvas(const Rect& rect) const;

  void DrawPicture(const Picture& picture, const PictureShape& shape);

  // Draws a three-dimensional scene into this rectangle. `picture` describes the scene and the camera; this function
  // chooses the texture into which the scene is drawn first.
  void DrawSpace(SpacePicture picture, const Rect& rect);
  int FindTexture(const Picture& surface) { return textures_.FindSurface(surface, scale_); }

  // Draws one line of a text. `place` is the left end of the line on which the letters stand. If there is a `color`, it
  // replaces the colours that the text itself sets.
  void DrawLine(const TextLayout& layout, const TextLayout::Line& line, Vec2 place, const Color* color = nullptr);

 private:
  Quad Place(const Rect& rect) const;
  // Aligns a picture that doesn't move to whole pixels on the screen, so that it is sharp. `rendered` is the size in
  // pixels at which the picture was rendered.
  void KeepToPixels(Quad& quad, Vec2 rendered, LastPlace& last) const;
  void Add(Batch::Kind kind, int texture, Quad quad);
  void DrawSoftShape(const Shape& shape, Quad quad);
  // Draws a rectangle, but leaves out a part in its middle. `from` and `to` are the corners of this part, measured from
  // the rectangle's centre.
  void AddAround(Batch::Kind kind, const Quad& quad, Vec2 from, Vec2 to);
  std::uint32_t Pack(Color color) const;
  // Adds the graphic's transparency to a colour, and packs the colour into one number.
  std::uint32_t PackFaded(Color color) const;
  std::array<std::uint32_t, 3> Pack(const Gradient& gradient) const;

  Textures& textures_;
  DrawList list_;
  float scale_ = 1;
  Vec2 middle_;  // how far the canvas's middle lies from a whole pixel; needed to align pictures and letters to pixels
  Bounds view_ = canvasBounds;
  // How far the upper edge of the page that is being drawn lies above the canvas's middle.
  float edge_ = canvasBounds.top;

  // The members below describe the graphic that is being drawn.
  Matrix own_;    // converts the graphic's units to those of the canvas
  Matrix place_;  // converts positions to canvas units, including the extra movement that `Within` has set
  Color tint_;
  float clip_ = -1;
  Bounds bounds_{};        // nothing of the graphic is visible outside of this area
  Bounds safe_{};          // nothing of the graphic is cut off inside of this area
  Vec2 pixels_;            // how large one unit of the graphic is on the canvas, horizontally and vertically
  bool isUpright_ = true;  // whether the graphic is neither turned nor slanted
};

}  // namespace veloria
