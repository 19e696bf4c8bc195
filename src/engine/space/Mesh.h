#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"
#include "engine/Math.h"

namespace veloria {

class Json;

// The surface of a three-dimensional model, made of triangles.
struct Mesh {
  struct Vertex {
    Vec3 position;
    Vec3 normal;
    Vec2 texel;  // the vertex's point on the texture, measured from the texture's upper left
  };
  std::vector<Vertex> vertices;
  std::vector<std::uint32_t> triangles;
  // Two opposite corners of the box around the mesh.
  Vec3 low;
  Vec3 high;

  // Finds a mesh, such as "die", by its description in assets/models.json. Throws Error if there is none.
  static std::shared_ptr<const Mesh> Named(std::string_view name);
  // Makes a mesh from a description of the form that assets/models.json uses.
  static Mesh Read(const Json& description);

  // Makes a box around (0, 0, 0) with rounded edges. Each side shows one of six parts of the texture. The texture's
  // upper row has the front (toward -z), the top and the right side; its lower row has the left side, the bottom and
  // the back.
  static Mesh RoundedBox(Vec3 size, float radius);
  // Makes a rectangle that lies on the ground and shows its whole texture. The texture's upper edge is the far one.
  static Mesh Flat(Vec2 size);
  // Makes a disc that lies on the ground. The corners of its texture, which it doesn't show, hide nothing behind it.
  static Mesh Round(float width);
  // Makes a round model by turning a profile around an axis, as a lathe does. The profile's points give the distance
  // from the axis and the height, beginning with the lowest. Curves join the points, and a point that is given twice
  // makes an edge. Large models need more steps around the axis to look round.
  static Mesh Turned(const std::vector<Vec2>& profile, int around = 40);
};

void ReadField(const FieldContext& context, const std::string* text, std::shared_ptr<const Mesh>& value);

}  // namespace veloria
