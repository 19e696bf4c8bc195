#pragma once

#include <memory>
#include <unordered_map>

#include "engine/space/SpacePicture.h"

namespace veloria {

// Draws lit models into textures, with smooth edges.
class SpaceRenderer {
 public:
  SpaceRenderer();
  ~SpaceRenderer();
  SpaceRenderer(const SpaceRenderer&) = delete;

  // The textures are known by their numbers; the picture's own is made or enlarged here. Only `changes` are drawn, from
  // -1 to 1; the rest is there from the last time.
  void Draw(const SpacePicture& picture, std::unordered_map<int, unsigned>& textures, const Bounds& changes);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
