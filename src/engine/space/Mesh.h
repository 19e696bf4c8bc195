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

// The surface of a thing in space: triangles.
struct Mesh {
  struct Vertex {
    Vec3 position;
    Vec3 normal;
    Vec2 texel;  // from the texture's upper left
  };
  std::vector<Vertex> vertices;
  std::vector<std::uint32_t> triangles;
  // The corners of the box around it.
  Vec3 low;
  Vec3 high;

  // "die" as assets/models.json describes it; throws Error when it doesn't.
  static std::shared_ptr<const Mesh> Named(std::string_view name);
  // From such a description.
  static Mesh Read(const Json& description);

  // A box around (0, 0, 0). Each side shows one of six parts of the texture, three in a row: front (toward -z), top,
  // right; left, bottom, back.
  static Mesh RoundedBox(Vec3 size, float radius);
  // Lies on the ground and shows its whole texture, whose upper edge is the far one.
  static Mesh Flat(Vec2 size);
  // What a lathe makes of a profile of (distance from the axis, height) points, the lowest first. Points are joined by
  // curves; one that is given twice makes an edge. Large things need more steps around to look round.
  static Mesh Turned(const std::vector<Vec2>& profile, int around = 40);
};

void ReadField(const FieldContext& context, const std::string* text, std::shared_ptr<const Mesh>& value);

}  // namespace veloria
