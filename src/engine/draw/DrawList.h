#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/Math.h"
#include "engine/draw/Bounds.h"
#include "engine/draw/FrameLook.h"
#include "engine/draw/Style.h"
#include "engine/space/SpacePicture.h"

namespace veloria {

// A rectangle in the form in which it is sent to the graphics card. It may be turned, and has units of its own; other
// positions are in canvas units.
struct Quad {
  // How far one unit of the rectangle's width leads on the canvas, to the right and upward. This tells how the
  // rectangle is turned and scaled.
  Vec2 right;
  Vec2 up;
  Vec2 center;
  Vec2 half;  // half of the drawn rectangle's width and height, in its own units
  Vec2 from;  // the lower left corner of the part that is drawn, measured from the rectangle's centre
  Vec2 to;
  // For boxes, the radii of the corners. For pictures, the left, top, right and bottom edge of the picture in its
  // texture.
  std::array<float, 4> corners;
  // For boxes, the width of the border; for partly shown round pictures, the part of a full turn that is shown.
  float border = 0;
  float softness = 0;  // for boxes, the width of the soft edge; for pictures, the number of the texture's page
  float dash = 0;      // for boxes, the length of the border's dashes; for pictures, -1
  float clip = -1;
  // The rectangle's colours at the top, in the middle and at the bottom. Pictures are tinted by the first one.
  std::array<std::uint32_t, 3> fill;
  std::array<std::uint32_t, 3> edge;
};

// Rectangles that the graphics card draws in a single call, because they are of the same kind and use the same texture.
struct Batch {
  enum Kind { Plain, Box, SoftBox, DashedBox, Picture, RadialPicture, Mixed, KindCount };
  Kind kind;
  bool isClipped;
  int texture;    // the number of the texture that the rectangles use; -1 for none
  bool hasLarge;  // whether one of the rectangles in this batch covers a good part of the canvas
  std::vector<Quad> quads;
};

// A clipping shape: whatever lies outside of it is hidden. It has the form that the shader program reads.
struct ClipShape {
  Vec2 right;  // together with `up`, converts positions on the canvas to the clipping shape's own units
  Vec2 up;
  Vec2 origin;
  Vec2 half;
  std::array<float, 4> corners;
  float outer = -1;
  // If 1, the clipped content fades out at its lower and upper edge; otherwise at its left and right edge.
  float isUpright = 1;
  // How quickly the clipped content fades out at the lower or left edge, and at the opposite one; 0 for no fading.
  Vec2 fade;
};

Bounds BoundsOf(const Quad& quad);

// The edges of the canvas, the area that is visible in every window.
inline constexpr Bounds canvasBounds{-360, -640, 360, 640};

// Everything that a frame draws, in as few batches of rectangles as possible. A rectangle joins an earlier batch of its
// kind if nothing that was drawn in between lies below the rectangle. In crowded frames rectangles of different kinds
// share a batch. That costs more for each pixel, so large rectangles are kept out of it.
class DrawList {
 public:
  static constexpr int maxClips = 256;

  void Clear();
  // Removes all rectangles that were added so far, because the next one will cover them completely.
  void Forget();
  // Must be called before a graphic adds its rectangles. If the graphic begins a new layer, its rectangles aren't drawn
  // together with earlier ones.
  void Begin(const Graphic& graphic, bool isLayer);
  std::size_t LayerStart() const { return layerStart_; }
  void AddClip(const ClipShape& clip);
  // Adds a rectangle to the frame. `texture` is the number of the texture that holds its picture, or -1 if it has none.
  // Nothing of the rectangle is visible outside of `seen`.
  void Add(Batch::Kind kind, int texture, const Quad& quad, const Bounds& seen);
  const std::vector<Batch>& Batches() const { return batches_; }
  const std::vector<ClipShape>& Clips() const { return clips_; }
  std::vector<SpacePicture> spaces;  // pictures of three-dimensional scenes that must be drawn before the rectangles

  // Finds the parts of this frame that differ from an earlier one. `refreshed` lists the textures whose pixels have
  // changed.
  Changes ChangesSince(const DrawList& before, const std::vector<int>& refreshed = {}) const;

 private:
  // Tells which cells of a coarse grid over the canvas are covered by the rectangles of a batch.
  using Cover = std::array<std::uint64_t, 64>;

  struct Cells;  // the cells of a coarse grid over the canvas that a rectangle covers
  // Finds the batch of rectangles to which a new rectangle can be added, or makes a new one.
  std::size_t FindBatch(Batch::Kind kind, bool isClipped, int texture, const Cells& cells);

  std::vector<Batch> batches_;
  std::size_t layerStart_ = 0;
  FrameLook look_;
  std::vector<ClipShape> clips_;
  std::vector<std::uint64_t> clipLooks_;
  std::vector<Cover> covers_;
  std::vector<std::vector<Quad>> spare_;  // emptied lists of rectangles from earlier frames, whose memory is used again
};

}  // namespace veloria
