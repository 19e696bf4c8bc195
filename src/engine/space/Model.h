#pragma once

#include <memory>

#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "engine/space/Mesh.h"

namespace veloria {

// The look of a model's surface. Several models may share a material; a change then shows on all of them.
struct Material {
  Color color;
  Picture texture;  // the picture on the model's surface, tinted by `color`
  // A normal map: a picture whose colours stand for the directions of the surface, so that it looks uneven.
  Picture bumps;
  Picture glossiness;  // the brighter this picture is, the more the surface shines there
  float gloss = 0.5f;  // how much the surface shines, from 0 to 1
};

// A three-dimensional object in the space that a `SpaceView` shows.
class Model : public Component {
 public:
  std::shared_ptr<const Mesh> mesh;
  std::shared_ptr<Material> material = std::make_shared<Material>();

  // Gives this model a material that it doesn't share with others.
  Material& OwnMaterial();
  static void Describe(Type& type);
};

// An invisible box in three-dimensional space that takes taps for its object.
class TouchBox : public Component {
 public:
  Vec3 center;
  Vec3 size{1, 1, 1};

  static void Describe(Type& type);
};

}  // namespace veloria
