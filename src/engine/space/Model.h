#pragma once

#include <memory>

#include "engine/Component.h"
#include "engine/draw/Picture.h"
#include "engine/space/Mesh.h"

namespace veloria {

// How a surface looks. Models may share one: what is written here then shows on all of them.
struct Material {
  Color color;
  Picture texture;     // tinted by the colour
  Picture bumps;       // directions of the surface, in the usual blue
  Picture glossiness;  // where it shines: by how bright it is
  float gloss = 0.5f;  // 0 to 1
};

// A thing in the space that a SpaceView shows.
class Model : public Component {
 public:
  std::shared_ptr<const Mesh> mesh;
  std::shared_ptr<Material> material = std::make_shared<Material>();

  // Gives this model a material of its own.
  Material& OwnMaterial();
  static void Describe(Type& type);
};

// A box in space that takes taps for its object; it isn't seen.
class TouchBox : public Component {
 public:
  Vec3 center;
  Vec3 size{1, 1, 1};

  static void Describe(Type& type);
};

}  // namespace veloria
