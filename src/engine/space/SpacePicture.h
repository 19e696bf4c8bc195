#pragma once

#include <memory>
#include <vector>

#include "engine/Math.h"
#include "engine/draw/Bounds.h"

namespace veloria {

struct Mesh;

// A three-dimensional scene as a camera sees it, ready to be drawn into a texture.
struct SpacePicture {
  struct Copy {
    Matrix place;  // converts the mesh's coordinates to those of the camera, where z is the distance
    Color color;
    float gloss = 0;
    Bounds seen;  // the part of the picture that this model covers; the picture's edges are at -1 and 1
    bool operator==(const Copy&) const = default;
  };
  // Models with the same mesh and textures, which are drawn in one call.
  struct Part {
    std::shared_ptr<const Mesh> mesh;
    // The numbers of the three textures that give a model its colours, its bumps and its shine. -1 means that the model
    // has no such texture.
    int texture = -1;
    int bumps = -1;
    int glossiness = -1;
    bool isClear = false;  // whether the model is transparent, so that it hides nothing behind it
    std::vector<Copy> copies;

    bool IsLike(const Part& other) const {
      return mesh == other.mesh && texture == other.texture && bumps == other.bumps && glossiness == other.glossiness &&
             isClear == other.isClear;
    }
    bool operator==(const Part&) const = default;
  };
  int target = 0;  // the number of the texture into which the scene is drawn
  int width = 0;
  int height = 0;
  bool isFlight = false;  // whether the camera is moving, so that the picture may be less sharp
  // How large an object of size 1 appears in the picture at a distance of 1 from the camera, horizontally and
  // vertically. The value 1 stands for half the picture.
  Vec2 unit;
  Vec3 light;  // the direction of the light, as the camera sees it
  Vec3 up;
  Color lightColor;
  Color shade;
  std::vector<Part> parts;

  // Adds a model to the scene. The camera's perspective (`unit`) must be set before. Transparent models are drawn after
  // all others, in the order in which they were added.
  void Add(Part part, Copy copy);
  // Finds the parts of this picture that differ from an earlier picture, so that only they have to be drawn again. The
  // picture's edges are at -1 and 1. The result is empty if both pictures are equal.
  Areas ChangesSince(const SpacePicture& before) const;
  bool operator==(const SpacePicture&) const = default;
};

}  // namespace veloria
