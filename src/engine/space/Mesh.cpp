/*
 * Builds triangle meshes for a few basic shapes: boxes with rounded edges, flat rectangles, flat
 * discs, and outlines turned around the y axis. At the first request for a name, Named reads the
 * description from models.json and hands it to Read, which picks the shape. The shape's function
 * fills in positions, normals and texture coordinates, and ends with Measured, which sets the
 * mesh's lowest and highest corner. All shapes but the disc lay their vertices out row by row, as
 * AddGrid expects.
 */
#include "engine/space/Mesh.h"

#include <map>
#include <numbers>

#include "base/Error.h"
#include "engine/platform/Assets.h"

namespace veloria {

namespace {

// A vector of length 0 has no direction, and dividing by its length would give numbers that aren't
// finite. It becomes a vector that points up.
Vec3 Normalized(Vec3 v) {
  const float length = v.Length();
  return length > 0 ? v * (1 / length) : Vec3(0, 1, 0);
}

Mesh Measured(Mesh mesh) {
  // Starting at a vertex, and not at a fixed point, keeps the bounds tight for a mesh that lies
  // far from the origin.
  mesh.low = mesh.high = mesh.vertices.empty() ? Vec3() : mesh.vertices.front().position;
  for (const Mesh::Vertex& vertex : mesh.vertices) {
    const Vec3 p = vertex.position;
    mesh.low = {std::min(mesh.low.x, p.x), std::min(mesh.low.y, p.y), std::min(mesh.low.z, p.z)};
    mesh.high = {std::max(mesh.high.x, p.x), std::max(mesh.high.y, p.y), std::max(mesh.high.z, p.z)};
  }
  return mesh;
}

// Adds two triangles for each cell of a grid of vertices. The grid's first vertex is `first`.
void AddGrid(Mesh& mesh, std::uint32_t first, std::uint32_t columns, std::uint32_t rows) {
  for (std::uint32_t row = 0; row + 1 < rows; ++row) {
    for (std::uint32_t column = 0; column + 1 < columns; ++column) {
      // In a grid of 10 columns that starts at 0, the first cell has a = 0 and b = 10, and gets
      // the triangles 0, 1, 10 and 10, 1, 11.
      const std::uint32_t a = first + row * columns + column;
      const std::uint32_t b = a + columns;
      mesh.triangles.insert(mesh.triangles.end(), {a, a + 1, b, b, a + 1, b + 1});
    }
  }
}

// A point on a smooth curve through four points. `part` goes from 0 at the second point to 1 at the third.
Vec2 Curved(Vec2 before, Vec2 from, Vec2 to, Vec2 after, float part) {
  const float square = part * part;
  const float cube = square * part;
  // With `part` 0 this gives `from`, and with 1 it gives `to`. The slope at `from` is (to -
  // before) / 2, and at `to` it is (after - from) / 2, so curves that follow one another join
  // without a kink.
  return (from * 2 + (to - before) * part + (before * 2 - from * 5 + to * 4 - after) * square +
          (from * 3 - before - to * 3 + after) * cube) /
         2;
}

}  // namespace

Mesh Mesh::Read(const Json& description) {
  std::vector<Vec2> points;
  // The first of the keys "turned", "flat" and "round" that is found decides the shape. Without
  // them, the description must have a "box".
  if (const Json* profile = description.Find("turned")) {
    for (const Json& point : profile->Entries()) points.push_back({point[0].As<float>(), point[1].As<float>()});
    return Mesh::Turned(points, description.GetChecked("around", 40));
  }
  if (const Json* size = description.Find("flat")) return Mesh::Flat({(*size)[0].As<float>(), (*size)[1].As<float>()});
  if (const Json* width = description.Find("round")) return Mesh::Round(width->As<float>());
  const Json& size = description["box"];
  return Mesh::RoundedBox({size[0].As<float>(), size[1].As<float>(), size[2].As<float>()},
                          description.GetChecked("radius", 0.0f));
}

Mesh Mesh::RoundedBox(Vec3 size, float radius) {
  Mesh mesh;
  const Vec3 half = size * 0.5f;
  // The rounding can't be larger than half the shortest side. A box of 2 x 4 x 6 with radius 3
  // gets radius 1, and its core reaches 0, 1 and 2 from the centre.
  radius = std::min({radius, half.x, half.y, half.z});
  const Vec3 core = half - Vec3(radius, radius, radius);
  struct Side {
    Vec3 out;
    Vec3 right;  // the direction to the right for somebody who looks at this side of the box from outside
    Vec3 up;
  };
  constexpr Side sides[] = {{{0, 0, -1}, {1, 0, 0}, {0, 1, 0}},  {{0, 1, 0}, {1, 0, 0}, {0, 0, 1}},
                            {{1, 0, 0}, {0, 0, 1}, {0, 1, 0}},   {{-1, 0, 0}, {0, 0, -1}, {0, 1, 0}},
                            {{0, -1, 0}, {1, 0, 0}, {0, 0, -1}}, {{0, 0, 1}, {-1, 0, 0}, {0, 1, 0}}};
  // Calculates the position of a vertex along one side of a box with rounded edges. The vertices are close together at
  // the edges, and there are none on the flat part between them.
  constexpr int steps = 5;
  constexpr int count = steps * 2;
  const auto place = [&](int step, float flat) {
    const int fromEdge = std::min(step, count - 1 - step);
    // Goes from 45 degrees at the edge to 0 where the flat part begins. Step 0 lies at -(flat +
    // radius), step 4 at -flat, step 5 at +flat and step 9 at flat + radius. Equal steps of the
    // angle spread the vertices evenly over the rounding.
    const float angle = std::numbers::pi_v<float> / 4 * (1 - static_cast<float>(fromEdge) / (steps - 1));
    const float away = flat + radius * std::tan(angle);
    return step < steps ? -away : away;
  };
  for (int number = 0; number < 6; ++number) {
    const Side& side = sides[number];
    // The absolute value gives a length also for sides whose directions are negative.
    const auto along = [](Vec3 axis, Vec3 of) { return std::abs(axis.x * of.x + axis.y * of.y + axis.z * of.z); };
    const float width = along(side.right, half);
    const float height = along(side.up, half);
    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    for (int row = 0; row < count; ++row) {
      for (int column = 0; column < count; ++column) {
        const float x = place(column, along(side.right, core));
        const float y = place(row, along(side.up, core));
        // The point is first placed on a box with sharp edges. `inner` is the nearest point of the
        // core, and the vertex lies `radius` away from it towards the first point. This rounds
        // edges and corners alike and leaves the flat parts flat.
        const Vec3 onCube = side.out * along(side.out, half) + side.right * x + side.up * y;
        const Vec3 inner{std::clamp(onCube.x, -core.x, core.x), std::clamp(onCube.y, -core.y, core.y),
                         std::clamp(onCube.z, -core.z, core.z)};
        // With radius 0 both points are the same and give no direction, so the side's own
        // direction is used.
        const Vec3 normal = radius > 0 ? Normalized(onCube - inner) : side.out;
        const Vec2 part{(x / width + 1) / 2, (1 - y / height) / 2};
        // The texture is divided into 3 x 2 fields, one for each side. Side 4 has 4 % 3 = 1 and 4
        // / 3 = 1, so it takes 1/3 to 2/3 across and 1/2 to 1 down.
        mesh.vertices.push_back({inner + normal * radius,
                                 normal,
                                 {(static_cast<float>(number % 3) + Clamp01(part.x)) / 3,
                                  (static_cast<float>(number / 3) + Clamp01(part.y)) / 2}});
      }
    }
    AddGrid(mesh, first, count, count);
  }
  return Measured(std::move(mesh));
}

Mesh Mesh::Flat(Vec2 size) {
  const Vec2 half = size / 2;
  Mesh mesh;
  // The first coordinate changes fastest, because AddGrid expects the vertices row by row.
  for (const Vec2 part : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
    mesh.vertices.push_back({{half.x * (part.x * 2 - 1), 0, half.y * (1 - part.y * 2)}, {0, 1, 0}, part});
  }
  AddGrid(mesh, 0, 2, 2);
  return Measured(std::move(mesh));
}

Mesh Mesh::Turned(const std::vector<Vec2>& profile, int around) {
  Mesh mesh;
  // The model's outline consists of smooth curves through the points of `profile`. This is the number of straight lines
  // that replace a curve between two neighbouring points.
  const int between = std::clamp(around / 8, 2, 5);
  // The height of the whole profile is needed before any run is added, so that the texture
  // stretches once over all runs.
  float lowest = 1e9f;
  float highest = -1e9f;
  for (const Vec2 point : profile) {
    lowest = std::min(lowest, point.y);
    highest = std::max(highest, point.y);
  }
  const auto addRun = [&](std::size_t begin, std::size_t end) {
    std::vector<Vec2> line;
    for (std::size_t i = begin; i + 1 < end; ++i) {
      // At the ends of a run there is no neighbour, so the end point itself takes its place.
      // Points of other runs have no influence.
      const Vec2 before = profile[i > begin ? i - 1 : i];
      const Vec2 after = profile[i + 2 < end ? i + 2 : i + 1];
      for (int step = 0; step < between; ++step) {
        line.push_back(
            Curved(before, profile[i], profile[i + 1], after, static_cast<float>(step) / static_cast<float>(between)));
      }
    }
    // Each curve stops one step before its last point, which the next curve adds. The last curve
    // has no successor, so its end is added here.
    line.push_back(profile[end - 1]);
    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    for (std::size_t i = 0; i < line.size(); ++i) {
      const Vec2 way = line[std::min(i + 1, line.size() - 1)] - line[i > 0 ? i - 1 : 0];
      // A line that goes up, with the way (0, 1), gets the normal (1, 0), away from the axis. An
      // outer wall must therefore be described from bottom to top.
      const Vec3 outward = Normalized({way.y, -way.x});
      // The last turn lies at the same place as the first, but has the texture coordinate 1
      // instead of 0. That is why the grid has `around` + 1 columns.
      for (int turn = 0; turn <= around; ++turn) {
        const float part = static_cast<float>(turn) / static_cast<float>(around);
        const float angle = part * 2 * std::numbers::pi_v<float>;
        const float x = std::sin(angle);
        const float z = -std::cos(angle);
        // A smooth curve can swing past the axis between two points, which would turn the surface
        // inside out there.
        const float radius = std::max(0.0f, line[i].x);
        mesh.vertices.push_back({{x * radius, line[i].y, z * radius},
                                 {x * outward.x, outward.y, z * outward.x},
                                 {part, (highest - line[i].y) / std::max(highest - lowest, 1e-6f)}});
      }
    }
    AddGrid(mesh, first, static_cast<std::uint32_t>(around) + 1, static_cast<std::uint32_t>(line.size()));
  };
  std::size_t begin = 0;
  for (std::size_t i = 1; i <= profile.size(); ++i) {
    // A point that is given twice ends one run and begins the next, which makes a sharp edge,
    // because each run has normals of its own. The points A, B, B, C give the runs A, B and B, C.
    // The loop goes one step past the last point to add the last run.
    if (i < profile.size() && profile[i] != profile[i - 1]) continue;
    if (i - begin >= 2) addRun(begin, i);
    begin = i;
  }
  return Measured(std::move(mesh));
}

Mesh Mesh::Round(float width) {
  Mesh mesh;
  constexpr std::uint32_t corners = 12;
  for (std::uint32_t i = 0; i < corners; ++i) {
    const float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / corners;
    const Vec2 place = Vec2{std::cos(angle), std::sin(angle)} / 2;
    mesh.vertices.push_back({{place.x * width, 0, place.y * width}, {0, 1, 0}, {0.5f + place.x, 0.5f - place.y}});
    // The triangles form a fan around vertex 0, so 12 corners need 10 of them.
    if (i >= 2) mesh.triangles.insert(mesh.triangles.end(), {0, i - 1, i});
  }
  return Measured(std::move(mesh));
}

std::shared_ptr<const Mesh> Mesh::Named(std::string_view name) {
  static std::map<std::string, std::shared_ptr<const Mesh>, std::less<>> known;
  if (const auto found = known.find(name); found != known.end()) return found->second;
  const Json models = ReadAsset("models.json");
  const Json* description = models.Find(name);
  if (!description) throw Error("there is no model \"" + std::string(name) + "\"");
  // The right side is evaluated first, so a description that can't be read leaves no empty entry
  // behind.
  return known[std::string(name)] = std::make_shared<const Mesh>(Read(*description));
}

void ReadField(const FieldContext& context, const std::string* text, std::shared_ptr<const Mesh>& value) {
  // Without a text, `value` keeps the mesh it had.
  if (!text) return;
  try {
    value = Mesh::Named(*text);
  } catch (const Error& error) {
    context.Fail(error.what());
  }
}

}  // namespace veloria
