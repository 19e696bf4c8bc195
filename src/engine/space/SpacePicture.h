#pragma once

#include <memory>
#include <vector>

#include "engine/Math.h"
#include "engine/draw/Bounds.h"

namespace veloria {

struct Mesh;

// A scene as a camera sees it, ready to be drawn into a texture.
struct SpacePicture {
  struct Copy {
    Matrix place;  // leads from the mesh to the camera, where z is the distance
    Color color;
    float gloss = 0;
    Bounds seen;  // the part of the picture that this copy covers, from -1 to 1
    bool operator==(const Copy&) const = default;
  };
  // Things with the same mesh and textures, which are drawn in one call.
  struct Part {
    std::shared_ptr<const Mesh> mesh;
    // The numbers of the thing's textures. -1 means that it has no such texture.
    int texture = -1;
    int bumps = -1;
    int glossiness = -1;
    bool isClear = false;  // whether the thing is transparent, so that it hides nothing behind it
    std::vector<Copy> copies;

    bool IsLike(const Part& other) const {
      return mesh == other.mesh && texture == other.texture && bumps == other.bumps && glossiness == other.glossiness &&
             isClear == other.isClear;
    }
    bool operator==(const Part&) const = default;
  };
  int target = 0;  // the number of the texture that is drawn into
  int width = 0;
  int height = 0;
  bool isFlight = false;  // whether the camera is moving, so that the picture may be less sharp
  Vec2 unit;              // the part of half the picture that a unit fills at a distance of one unit
  Vec3 light;             // the direction of the light, as the camera sees it
  Vec3 up;
  Color lightColor;
  Color shade;
  std::vector<Part> parts;

  // Adds a thing. `unit` must be known before. Transparent things are drawn over the others, in the order in which they
  // were added.
  void Add(Part part, Copy copy);
  // Finds the part of the picture that differs from an earlier one. The whole picture goes from -1 to 1. The part is
  // empty if nothing has changed.
  Bounds ChangesSince(const SpacePicture& before) const;
  bool operator==(const SpacePicture&) const = default;
};

}  // namespace veloria
