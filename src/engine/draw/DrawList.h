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

// A rectangle in the form that the graphics card gets. Places are in canvas units.
struct Quad {
  Vec2 right;  // how far one local unit to the right leads on the canvas
  Vec2 up;
  Vec2 center;
  Vec2 half;  // half of the rectangle's size, in local units
  Vec2 from;  // the lower left end of the part that is drawn, from the centre
  Vec2 to;
  // The radii of a box's corners; for pictures, the left, top, right and bottom in the texture.
  std::array<float, 4> corners;
  float border = 0;    // the border's width; for pictures, the part of a full turn that is shown
  float softness = 0;  // the width of the soft edge; for pictures, the page within the texture
  float dash = 0;      // the length of the border's dashes; for pictures, -1
  float clip = -1;
  // The colours at the top, in the middle and at the bottom. A picture is tinted by the first one.
  std::array<std::uint32_t, 3> fill;
  std::array<std::uint32_t, 3> edge;
};

// The quads that the graphics card draws in one call. They are of the same kind and show the same texture.
struct Batch {
  enum Kind { Plain, Box, SoftBox, DashedBox, Picture, RadialPicture, Mixed, KindCount };
  Kind kind;
  bool isClipped;
  int texture;    // -1 if there is no texture
  bool hasLarge;  // whether a quad covers a good part of the canvas
  std::vector<Quad> quads;
};

// A shape that cuts off what lies outside, in the form that the shader reads.
struct ClipShape {
  Vec2 right;  // converts canvas units to the shape's local ones
  Vec2 up;
  Vec2 origin;
  Vec2 half;
  std::array<float, 4> corners;
  float outer = -1;
  float isUpright = 1;  // whether the shape fades to its lower and upper edge; otherwise it fades to its sides
  Vec2 fade;            // how steep the fading is at the lower or left edge, and at the opposite one; 0 stands for none
};

Bounds BoundsOf(const Quad& quad);

// The area of the canvas, which is visible whatever shape the window has.
inline constexpr Bounds canvasBounds{-360, -640, 360, 640};

// Everything that a frame draws, in as few batches as possible. A quad joins an earlier batch of its kind if nothing
// that was drawn in between lies below the quad. In crowded frames quads of different kinds share a batch. That costs
// more for each pixel, so large quads are kept out of it.
class DrawList {
 public:
  static constexpr int maxClips = 256;

  void Clear();
  // Removes all quads that were added so far, because something solid will cover them.
  void Forget();
  // Names the graphic to which the following quads belong. The quads of a new layer join no earlier batch.
  void Begin(const Graphic& graphic, bool isLayer);
  std::size_t LayerStart() const { return layerStart_; }
  void AddClip(const ClipShape& clip);
  // Adds a quad to the frame. `texture` is -1 for everything except pictures.
  void Add(Batch::Kind kind, int texture, const Quad& quad);
  const std::vector<Batch>& Batches() const { return batches_; }
  const std::vector<ClipShape>& Clips() const { return clips_; }
  std::vector<SpacePicture> spaces;  // scenes in space, which are drawn into textures first

  // Finds the parts of this frame that differ from an earlier one. `refreshed` lists the textures whose pixels have
  // changed.
  Changes ChangesSince(const DrawList& before, const std::vector<int>& refreshed = {}) const;

 private:
  // The cells of a coarse grid over the canvas that a batch covers.
  using Cover = std::array<std::uint64_t, 64>;

  struct Cells;  // the cells that a quad covers
  // Finds the batch that a quad may join, or makes a new one.
  std::size_t FindBatch(Batch::Kind kind, bool isClipped, int texture, const Cells& cells);

  std::vector<Batch> batches_;
  std::size_t layerStart_ = 0;
  FrameLook look_;
  std::vector<ClipShape> clips_;
  std::vector<std::uint64_t> clipLooks_;
  std::vector<Cover> covers_;
  std::vector<std::vector<Quad>> spare_;  // memory of earlier frames, to be used again
};

}  // namespace veloria
