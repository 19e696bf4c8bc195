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

  // Makes the shader program for most models ready. That takes several calls, while the driver compiles.
  void Prepare();
  // Draws a three-dimensional scene into its texture, which is created or enlarged if necessary. `textures` converts
  // the game's texture numbers to those of OpenGL. Only the parts `changes` of the picture are drawn again, where
  // the picture's edges are at -1 and 1.
  void Draw(const SpacePicture& picture, std::unordered_map<int, unsigned>& textures, const Areas& changes);

 private:
  // Draws the models that are seen in this area of the picture.
  void DrawModels(const SpacePicture& picture, std::unordered_map<int, unsigned>& textures, const Bounds& area);

  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
