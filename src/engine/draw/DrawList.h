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

// A rectangle in the form that the graphics card gets. Positions are in canvas units.
struct Quad {
  Vec2 right;  // the distance and direction on the canvas of one local unit to the right
  Vec2 up;
  Vec2 center;
  Vec2 half;  // half of the rectangle's size, in local units
  Vec2 from;  // the lower left corner of the part that is drawn, measured from the rectangle's centre
  Vec2 to;
  // The radii of a box's corners; for pictures, the left, top, right and bottom in the texture.
  std::array<float, 4> corners;
  float border = 0;    // the border's width; for pictures, the part of a full turn that is shown
  float softness = 0;  // the width of the soft edge; for pictures, the number of the texture's page
  float dash = 0;      // the length of the border's dashes; for pictures, -1
  float clip = -1;
  // The colours at the top, in the middle and at the bottom. A picture is tinted by the first one.
  std::array<std::uint32_t, 3> fill;
  std::array<std::uint32_t, 3> edge;
};

// The rectangles that the graphics card draws in one call. They are of the same kind and show the same texture.
struct Batch {
  enum Kind { Plain, Box, SoftBox, DashedBox, Picture, RadialPicture, Mixed, KindCount };
  Kind kind;
  bool isClipped;
  int texture;    // the number of the texture that the batch shows; -1 if there is none
  bool hasLarge;  // whether one of the batch's rectangles covers a good part of the canvas
  std::vector<Quad> quads;
};

// A shape that hides whatever lies outside of it, in the form that the shader reads.
struct ClipShape {
  Vec2 right;  // the direction to the right, for converting canvas units to the shape's local ones
  Vec2 up;
  Vec2 origin;
  Vec2 half;
  std::array<float, 4> corners;
  float outer = -1;
  // whether the shape fades out towards its lower and upper edge; otherwise towards its left and right edge
  float isUpright = 1;
  // how steeply the shape fades out at its lower or left edge, and at the opposite one; 0 stands for no fading
  Vec2 fade;
};

Bounds BoundsOf(const Quad& quad);

// The area of the canvas, which is visible whatever shape the window has.
inline constexpr Bounds canvasBounds{-360, -640, 360, 640};

// Everything that a frame draws, in as few batches of rectangles as possible. A rectangle joins an earlier batch of its
// kind if nothing that was drawn in between lies below the rectangle. In crowded frames rectangles of different kinds
// share a batch. That costs more for each pixel, so large rectangles are kept out of it.
class DrawList {
 public:
  static constexpr int maxClips = 256;

  void Clear();
  // Removes all rectangles that were added so far, because an opaque one will cover them.
  void Forget();
  // Names the graphic to which the following rectangles belong. The rectangles of a new layer join no earlier batch.
  void Begin(const Graphic& graphic, bool isLayer);
  std::size_t LayerStart() const { return layerStart_; }
  void AddClip(const ClipShape& clip);
  // Adds a rectangle to the frame. `texture` is -1 for everything except pictures.
  void Add(Batch::Kind kind, int texture, const Quad& quad);
  const std::vector<Batch>& Batches() const { return batches_; }
  const std::vector<ClipShape>& Clips() const { return clips_; }
  std::vector<SpacePicture> spaces;  // three-dimensional scenes, which are drawn into textures first

  // Finds the parts of this frame that differ from an earlier one. `refreshed` lists the textures whose pixels have
  // changed.
  Changes ChangesSince(const DrawList& before, const std::vector<int>& refreshed = {}) const;

 private:
  // The cells of a coarse grid over the canvas that a batch covers.
  using Cover = std::array<std::uint64_t, 64>;

  struct Cells;  // the cells of the canvas's grid that a rectangle covers
  // Finds the batch that a rectangle may join, or makes a new one.
  std::size_t FindBatch(Batch::Kind kind, bool isClipped, int texture, const Cells& cells);

  std::vector<Batch> batches_;
  std::size_t layerStart_ = 0;
  FrameLook look_;
  std::vector<ClipShape> clips_;
  std::vector<std::uint64_t> clipLooks_;
  std::vector<Cover> covers_;
  std::vector<std::vector<Quad>> spare_;  // the memory of earlier frames' lists, to be used again
};

}  // namespace veloria
