#pragma once

#include <memory>
#include <vector>

#include "engine/Math.h"
#include "engine/draw/Bounds.h"

namespace veloria {

struct Mesh;

// What a camera sees, ready to be drawn into a texture.
struct SpacePicture {
  struct Copy {
    Matrix place;  // from the mesh to the camera, whose z is the distance
    Color color;
    float gloss = 0;
    Bounds seen;  // what it covers of the picture, which goes from -1 to 1
    bool operator==(const Copy&) const = default;
  };
  // Things of the same make, which are drawn in one call.
  struct Part {
    std::shared_ptr<const Mesh> mesh;
    // Textures; -1: none.
    int texture = -1;
    int bumps = -1;
    int glossiness = -1;
    bool isClear = false;  // can be seen through, and hides nothing behind it
    std::vector<Copy> copies;

    bool IsLike(const Part& other) const {
      return mesh == other.mesh && texture == other.texture && bumps == other.bumps && glossiness == other.glossiness &&
             isClear == other.isClear;
    }
    bool operator==(const Part&) const = default;
  };
  int target = 0;  // the texture
  int width = 0;
  int height = 0;
  bool isFlight = false;  // the camera moves, and nobody looks closely
  Vec2 unit;              // how much of half the picture one unit fills, seen from one unit away
  Vec3 light;             // as the camera sees it
  Vec3 up;
  Color lightColor;
  Color shade;
  std::vector<Part> parts;

  // Adds one thing; `unit` has to be known. What can be seen through comes over the rest, in the order in which it was
  // added.
  void Add(Part part, Copy copy);
  // What looks different from an earlier picture, from -1 to 1; empty when all is the same.
  Bounds ChangesSince(const SpacePicture& before) const;
  bool operator==(const SpacePicture&) const = default;
};

}  // namespace veloria
