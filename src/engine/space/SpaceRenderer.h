#pragma once

#include <memory>
#include <unordered_map>

#include "engine/space/SpacePicture.h"

namespace veloria {

// Draws three-dimensional models with light into textures, with smooth edges.
class SpaceRenderer {
 public:
  SpaceRenderer();
  ~SpaceRenderer();
  SpaceRenderer(const SpaceRenderer&) = delete;

  // `textures` converts the game's texture numbers to those of the graphics card. The picture's own texture is made or
  // enlarged here. Only the part of the picture in `changes` is drawn, from -1 to 1; the rest is still there from the
  // last time.
  void Draw(const SpacePicture& picture, std::unordered_map<int, unsigned>& textures, const Bounds& changes);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
