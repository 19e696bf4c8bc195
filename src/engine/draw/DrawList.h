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

// One rectangle as the graphics card gets it. Places are canvas units.
struct Quad {
  Vec2 right;  // where one local unit leads
  Vec2 up;
  Vec2 center;
  Vec2 half;  // half its size, in local units
  Vec2 from;  // the part of it that is drawn, as seen from its centre
  Vec2 to;
  std::array<float, 4> corners;  // radii; of pictures: left, top, right and bottom in the texture
  float border = 0;              // of pictures: the part of a full turn that shows
  float softness = 0;            // of pictures: their page within the texture
  float dash = 0;                // of pictures: -1
  float clip = -1;
  std::array<std::uint32_t, 3> fill;  // top, middle, bottom; pictures are tinted by the first
  std::array<std::uint32_t, 3> edge;
};

// What one call draws: quads of the same kind that show the same texture.
struct Batch {
  enum Kind { Plain, Box, SoftBox, DashedBox, Picture, RadialPicture, Mixed, KindCount };
  Kind kind;
  bool isClipped;
  int texture;    // -1: none
  bool hasLarge;  // a quad that covers a good part of the canvas
  std::vector<Quad> quads;
};

// The shape that cuts off a quad, and the one around it, as the shader reads them.
struct ClipShape {
  Vec2 right;  // from canvas to local units
  Vec2 up;
  Vec2 origin;
  Vec2 half;
  std::array<float, 4> corners;
  float outer = -1;
  float isUpright = 1;  // whether it fades to its lower and upper edge, not to its sides
  Vec2 fade;            // how steeply, at its lower or left edge and at the other one; 0: not at all
};

Bounds BoundsOf(const Quad& quad);

// The part of a window that every shape of it shows.
inline constexpr Bounds canvasBounds{-360, -640, 360, 640};

// All that a frame draws, in as few batches as its order allows: a quad joins an earlier batch of its kind when nothing
// that came between lies below it. Crowded frames put different kinds into one batch, which costs more for each pixel:
// large quads stay out of it.
class DrawList {
 public:
  static constexpr int maxClips = 256;

  void Clear();
  // Leaves out all that was added so far: something solid will lie over it.
  void Forget();
  // What follows belongs to this graphic. A new layer joins no batch that is there already.
  void Begin(const Graphic& graphic, bool isLayer);
  std::size_t LayerStart() const { return layerStart_; }
  void AddClip(const ClipShape& clip);
  // The texture of everything but pictures is -1.
  void Add(Batch::Kind kind, int texture, const Quad& quad);
  const std::vector<Batch>& Batches() const { return batches_; }
  const std::vector<ClipShape>& Clips() const { return clips_; }
  std::vector<SpacePicture> spaces;  // drawn first, into textures

  // `refreshed` are the textures whose pixels are new.
  Changes ChangesSince(const DrawList& before, const std::vector<int>& refreshed = {}) const;

 private:
  // Which cells of a coarse grid over the canvas a batch covers.
  using Cover = std::array<std::uint64_t, 64>;

  struct Cells;  // those that a quad covers
  // The batch that a quad may join, or a new one.
  std::size_t FindBatch(Batch::Kind kind, bool isClipped, int texture, const Cells& cells);

  std::vector<Batch> batches_;
  std::size_t layerStart_ = 0;
  FrameLook look_;
  std::vector<ClipShape> clips_;
  std::vector<std::uint64_t> clipLooks_;
  std::vector<Cover> covers_;
  std::vector<std::vector<Quad>> spare_;  // memory of earlier frames
};

}  // namespace veloria
