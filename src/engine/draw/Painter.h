#pragma once

#include "engine/draw/DrawList.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Style.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Textures.h"

namespace veloria {

// A part of a picture, measured in parts of it from its upper left.
struct PicturePart {
  float left = 0;
  float top = 0;
  float right = 1;
  float bottom = 1;
  bool operator==(const PicturePart&) const = default;
};

// How a picture is drawn.
struct PictureShape {
  Rect rect;
  Vec2 shownSize;  // how large the whole picture would be; 0: as the rectangle
  PicturePart part;
  float sweep = 1;   // below 1: only this part of a full turn, clockwise from the top
  float finest = 0;  // see Image
  Color tint;
  LastPlace* last = nullptr;  // given for a picture that keeps to whole pixels while it rests
};

// Turns what graphics draw, in their own units, into quads on the canvas.
class Painter {
 public:
  explicit Painter(Textures& textures) : textures_(textures) {}

  // Draws all entries of an order; `scale` is how many pixels a canvas unit has, `view` what the window shows. A
  // layer of its own begins with the graphic `moving`.
  void Draw(const DrawOrder& order, float scale, const Bounds& view = canvasBounds, const Graphic* moving = nullptr);
  const DrawList& List() const { return list_; }

  // What follows is drawn in a place within the graphic's own; an empty matrix leads back.
  void Within(const Matrix& inner);

  // The part of a rounded box's rectangle that is as good as a plain rectangle: inside the border and clear of corners.
  static Rect Inner(const Rect& rect, const Corners& radius, float border = 0);

  // --- For graphics, while they draw. All colours are tinted by the graphic's own. ---
  struct Shape {
    Rect rect;
    Corners radius;
    Gradient fill;
    float borderWidth = 0;
    Gradient border;
    float dash = 0;
    float softness = 0;  // how far its edge fades, inwards and outwards
    Rect hidden;         // covered by what is drawn next, so it needn't be drawn
  };
  void DrawShape(const Shape& shape);
  // Grounds, veils and bars that reach from side to side go on to the edges of a window of another shape.
  Rect GoOn(const Rect& rect) const;

  void DrawPicture(const Picture& picture, const PictureShape& shape);

  // What a camera sees, in this rectangle; the texture of the picture is chosen here.
  void DrawSpace(SpacePicture picture, const Rect& rect);
  int FindTexture(const Picture& surface) { return textures_.FindSurface(surface, scale_); }

  // One line of a text; `place` is the left end of its base line. A colour of its own goes before those of tags.
  void DrawLine(const TextLayout& layout, const TextLayout::Line& line, Vec2 place, const Color* color = nullptr);

 private:
  Quad Place(const Rect& rect) const;
  // Moves a picture that rests to whole pixels, as many as it was rendered in.
  void KeepToPixels(Quad& quad, Vec2 rendered, LastPlace& last) const;
  void Add(Batch::Kind kind, int texture, Quad quad);
  void DrawSoftShape(const Shape& shape, Quad quad);
  // Leaves out a part in the middle, given from the quad's centre.
  void AddAround(Batch::Kind kind, const Quad& quad, Vec2 from, Vec2 to);
  std::uint32_t Pack(Color color) const;
  std::uint32_t PackFaded(Color color) const;  // without the tint's hue
  std::array<std::uint32_t, 3> Pack(const Gradient& gradient) const;

  Textures& textures_;
  DrawList list_;
  float scale_ = 1;
  Vec2 middle_;  // of the canvas, within its pixel
  Bounds view_ = canvasBounds;
  float edge_ = canvasBounds.top;  // of the page that is drawn

  // Of the graphic that draws now.
  Matrix own_;    // its place
  Matrix place_;  // with what Within adds
  Color tint_;
  float clip_ = -1;
  Bounds bounds_{};        // what lies outside isn't drawn
  Bounds safe_{};          // what lies inside isn't cut
  Vec2 pixels_;            // how many a local unit has, along both axes
  bool isUpright_ = true;  // neither turned nor leaning
};

}  // namespace veloria
