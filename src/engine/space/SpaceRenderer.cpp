/*
 * Draws scenes of meshes with OpenGL ES 3 and redraws only the areas that changed. Draw gets a
 * target ready, clears each area, draws the models that meet it with one instanced call per part,
 * and at the end copies the areas from the framebuffer for drawing into the texture. Programs,
 * mesh buffers and targets are made at first use and kept in Inside until the renderer is
 * destroyed. Every call that reaches OpenGL, including the destructor, needs the context in which
 * these objects were made.
 */
#include "engine/space/SpaceRenderer.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <string>

#include "engine/draw/Program.h"
#include "engine/space/Mesh.h"

namespace veloria {

namespace {

// The distance z becomes the fourth coordinate, by which the graphics card divides, so far things
// look small. Depth runs from -1 at 0.05 to 1 at 500, and anything outside is cut off. The normal
// is divided by the squared lengths of the axes: with a stretch of 2 along x, its x is multiplied
// by 2 and divided by 4, which gives the half that a stretched surface needs.
constexpr const char* vertexShader = R"(#version 300 es
precision highp float;
layout(location = 0) in vec3 positionIn;
layout(location = 1) in vec3 normalIn;
layout(location = 2) in vec2 texelIn;
// The data of each copy of a model: the rows of the matrix that places it, its colour and its gloss.
layout(location = 3) in vec4 toX;
layout(location = 4) in vec4 toY;
layout(location = 5) in vec4 toZ;
layout(location = 6) in vec4 colorIn;
layout(location = 7) in float glossIn;
uniform vec2 unit;
out vec3 position;
out vec3 normal;
out vec2 texel;
flat out vec4 color;
flat out float gloss;

void main() {
  vec4 start = vec4(positionIn, 1.0);
  position = vec3(dot(toX, start), dot(toY, start), dot(toZ, start));
  mat3 place = transpose(mat3(toX.xyz, toY.xyz, toZ.xyz));
  color = colorIn;
  gloss = glossIn;
  // If a model is stretched, its normals must be corrected, so that they stay at right angles to its surface.
  vec3 squares = vec3(dot(place[0], place[0]), dot(place[1], place[1]), dot(place[2], place[2]));
  normal = place * (normalIn / max(squares, vec3(1e-9)));
  texel = texelIn;
  const float near = 0.05;
  const float far = 500.0;
  gl_Position = vec4(position.xy * unit, (position.z * (far + near) - 2.0 * far * near) / (far - near), position.z);
}
)";

// Has no version line, because Begin puts that line and the chosen features in front. Texture
// colours come in already multiplied by their opacity, so they are divided by it before lighting,
// and the result is multiplied again to suit the blending in Draw. A normal that points away from
// the eye is turned around, so both sides of a surface are lit.
constexpr const char* fragmentShader = R"(
precision highp float;
in vec3 position;
in vec3 normal;
in vec2 texel;
flat in vec4 color;
flat in float gloss;
uniform vec3 light;
uniform vec3 up;
uniform vec3 lightColor;
uniform vec3 shade;
uniform sampler2D surface;
uniform sampler2D bumps;
uniform sampler2D glossiness;
out vec4 result;

#ifdef BUMPS
// Changes the direction in which a point of the surface faces, as the texture for bumps says. The light then makes the
// surface look uneven.
vec3 Bumped(vec3 straight) {
  vec3 alongX = dFdx(position), alongY = dFdy(position);
  vec2 texelX = dFdx(texel), texelY = dFdy(texel);
  vec3 right = alongX * texelY.y - alongY * texelX.y;
  vec3 down = alongY * texelX.x - alongX * texelY.x;
  float size = inversesqrt(max(max(dot(right, right), dot(down, down)), 1e-12));
  vec3 told = texture(bumps, texel).rgb * 2.0 - 1.0;
  return normalize(right * size * told.x - down * size * told.y + straight * told.z);
}
#endif

void main() {
  vec3 toEye = normalize(-position);
  vec3 face = normalize(normal);
  if (dot(face, toEye) < 0.0) face = -face;
#ifdef BUMPS
  face = Bumped(face);
#endif
  vec4 base = color;
#ifdef SURFACE
  vec4 told = texture(surface, texel);
  base *= vec4(told.a > 0.0 ? told.rgb / told.a : vec3(0.0), told.a);
#endif
  float lit = max(dot(face, light), 0.0);
  vec3 around = shade * (0.75 + 0.25 * dot(face, up));
  vec3 seen = base.rgb * (around + lightColor * lit * 0.68);
#ifdef GLOSS
  float shine = gloss;
#ifdef GLOSSINESS
  shine *= texture(glossiness, texel).g;
#endif
  vec3 halfway = normalize(light + toEye);
  float spark = pow(max(dot(face, halfway), 0.0), mix(8.0, 90.0, shine)) * shine * step(0.0, dot(face, light));
  float rim = pow(1.0 - max(dot(face, toEye), 0.0), 4.0) * shine * 0.35;
  seen += lightColor * (spark * 0.8 + rim);
#endif
  result = vec4(min(seen, vec3(1.0)) * base.a, base.a);
}
)";

// The features that a model's surface may have, such as a texture or bumps. Each combination has a shader of its own,
// because leaving out unused features saves much time on machines without a graphics card.
constexpr const char* looks[] = {"SURFACE", "BUMPS", "GLOSSINESS", "GLOSS"};

// Bit i of the result stands for looks[i], so the order there and here must agree. A part with a
// texture and gloss gives 1 | 8 = 9. One glossy copy is enough to choose the glossy shader for the
// whole part; copies with gloss 0 get no shine from it, because the shine is a factor of both
// highlights.
std::size_t LooksOf(const SpacePicture::Part& part) {
  const bool isGlossy = std::ranges::any_of(part.copies, [](const auto& copy) { return copy.gloss > 0; });
  return (part.texture >= 0 ? 1 : 0) | (part.bumps >= 0 ? 2 : 0) | (part.glossiness >= 0 ? 4 : 0) | (isGlossy ? 8 : 0);
}

// A name of 0 means that the program hasn't been begun. The places are valid only once
// `isFinished` is set.
struct SurfaceProgram {
  GLuint name = 0;
  bool isFinished = false;
  // Where the program takes what is the same for a whole picture.
  GLint unit = -1, light = -1, up = -1, lightColor = -1, shade = -1;
};

SurfaceProgram Begin(std::size_t own) {
  std::string text = "#version 300 es\n";
  for (std::size_t i = 0; i < std::size(looks); ++i) {
    // The shift comes before the `&`, so this tests bit i: 9 defines SURFACE and GLOSS.
    if (own >> i & 1) text += std::string("#define ") + looks[i] + "\n";
  }
  return {BeginProgram(vertexShader, text + fragmentShader)};
}

void FinishSurface(SurfaceProgram& program) {
  FinishProgram(program.name);
  program.isFinished = true;
  const auto find = [&](const char* uniform) { return glGetUniformLocation(program.name, uniform); };
  program.unit = find("unit");
  program.light = find("light");
  program.up = find("up");
  program.lightColor = find("lightColor");
  program.shade = find("shade");
  // glUniform1i writes to the program in use, so this must come before the samplers are set.
  glUseProgram(program.name);
  const char* samplers[] = {"surface", "bumps", "glossiness"};
  // Sampler i reads texture unit i, in the order in which DrawModels binds the textures. A sampler
  // that the chosen features leave out has the place -1, which OpenGL ignores. The program keeps
  // these values, so setting them once is enough.
  for (int i = 0; i < 3; ++i) glUniform1i(find(samplers[i]), i);
}

// The data of one copy of a model, in the form that the graphics card reads.
struct Instance {
  // Three rows of four numbers, which the shader reads as toX, toY and toZ at bytes 0, 16 and 32.
  float rows[12];
  Color color;
  float gloss;
};

// The matrix holds its axes as columns, but the shader multiplies by rows. The first row therefore
// collects every x: a point's new x is right.x * x + up.x * y + forward.x * z + origin.x.
Instance ToInstance(const SpacePicture::Copy& copy) {
  const Matrix& m = copy.place;
  return {{m.right.x, m.up.x, m.forward.x, m.origin.x, m.right.y, m.up.y, m.forward.y, m.origin.y, m.right.z, m.up.z,
           m.forward.z, m.origin.z},
          copy.color,
          copy.gloss};
}

// OpenGL stores this in the bound vertex array, together with the buffer bound to GL_ARRAY_BUFFER
// at this moment, so both must be bound before. The offset counts bytes within that buffer.
void TellPoint(GLuint index, GLint count, GLsizei stride, std::size_t offset) {
  glEnableVertexAttribArray(index);
  glVertexAttribPointer(index, count, GL_FLOAT, GL_FALSE, stride, reinterpret_cast<void*>(offset));
}

// If a mesh were freed while its entry remained, a new mesh could get the same address and be
// drawn with the old data. The data are sent only once, so later changes to a mesh would not show.
struct Shape {
  // The mesh is kept in memory, because its address is the key under which its data on the graphics card are found.
  std::shared_ptr<const Mesh> mesh;
  GLuint arrays = 0;
  GLuint vertices = 0;
  GLuint triangles = 0;
};

struct Target {
  // The size of the buffers as they were made, which is smaller than the picture's during a rough
  // flight.
  int width = 0;
  int height = 0;
  // The OpenGL framebuffer for drawing; it has several samples for each pixel, so that edges look smooth.
  GLuint frame = 0;
  GLuint color = 0;
  GLuint depth = 0;
  // A second framebuffer that wraps the texture. The texture itself belongs to the caller's map
  // and isn't deleted here.
  GLuint result = 0;
};

}  // namespace

struct SpaceRenderer::Inside {
  // The shader programs for three-dimensional models; each one is made when it is first used.
  SurfaceProgram programs[1 << std::size(looks)];
  const bool isProcessorDrawing = IsProcessorDrawing();
  std::unordered_map<const Mesh*, Shape> shapes;
  std::unordered_map<int, Target> targets;
  GLuint instances = 0;

  // Begins and finishes the program here if SpaceRenderer::Prepare hasn't got that far, so drawing
  // never depends on it.
  void Use(std::size_t own, const SpacePicture& picture) {
    SurfaceProgram& program = programs[own];
    if (!program.name) program = Begin(own);
    if (!program.isFinished) FinishSurface(program);
    glUseProgram(program.name);
    const auto set = [](GLint uniform, Vec3 value) { glUniform3f(uniform, value.x, value.y, value.z); };
    // The lower limit avoids a division by zero; a vector of length 0 simply stays 0.
    const auto direction = [](Vec3 v) { return v * (1 / std::max(v.Length(), 1e-6f)); };
    glUniform2f(program.unit, picture.unit.x, picture.unit.y);
    set(program.light, direction(picture.light));
    set(program.up, direction(picture.up));
    set(program.lightColor, {picture.lightColor.r, picture.lightColor.g, picture.lightColor.b});
    set(program.shade, {picture.shade.r, picture.shade.g, picture.shade.b});
  }

  const Shape& Get(const std::shared_ptr<const Mesh>& mesh) {
    Shape& shape = shapes[mesh.get()];
    // An entry without a mesh has just been created by the lookup above and still needs its
    // buffers.
    if (shape.mesh) return shape;
    shape.mesh = mesh;
    glGenVertexArrays(1, &shape.arrays);
    glGenBuffers(1, &shape.vertices);
    glGenBuffers(1, &shape.triangles);
    glBindVertexArray(shape.arrays);
    glBindBuffer(GL_ARRAY_BUFFER, shape.vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh->vertices.size() * sizeof(Mesh::Vertex)),
                 mesh->vertices.data(), GL_STATIC_DRAW);
    // The vertex array remembers this binding, so DrawModels needs to bind only the array to get
    // the triangles too.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, shape.triangles);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh->triangles.size() * 4), mesh->triangles.data(),
                 GL_STATIC_DRAW);
    TellPoint(0, 3, sizeof(Mesh::Vertex), offsetof(Mesh::Vertex, position));
    TellPoint(1, 3, sizeof(Mesh::Vertex), offsetof(Mesh::Vertex, normal));
    TellPoint(2, 2, sizeof(Mesh::Vertex), offsetof(Mesh::Vertex, texel));
    // Attributes 3 to 7 advance once per copy instead of once per vertex. Their offsets differ
    // from call to call, so DrawModels sets them.
    for (GLuint index = 3; index <= 7; ++index) glVertexAttribDivisor(index, 1);
    return shape;
  }

  // Sends the position, colour and gloss of every model that is seen in this area of a picture to the graphics card.
  // Gives how many copies each part of the picture has there.
  std::vector<std::size_t> SendInstances(const SpacePicture& picture, const Bounds& area) {
    std::vector<Instance> all;
    std::vector<std::size_t> counts;
    for (const SpacePicture::Part& part : picture.parts) {
      const std::size_t before = all.size();
      for (const SpacePicture::Copy& copy : part.copies) {
        if (copy.seen.Meets(area)) all.push_back(ToInstance(copy));
      }
      // Parts without visible copies get a 0, so that counts and parts keep the same indices. If 1
      // of 3 copies and 2 of 2 are seen, the counts are 1 and 2, and the second part's data begin
      // after one Instance.
      counts.push_back(all.size() - before);
    }
    if (!instances) glGenBuffers(1, &instances);
    glBindBuffer(GL_ARRAY_BUFFER, instances);
    // Replaces the whole buffer, so the data of one area must be drawn before the next area is
    // sent.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(all.size() * sizeof(Instance)), all.data(), GL_STREAM_DRAW);
    return counts;
  }

  // `texture` refers to the entry in the caller's map, so a new texture's name is stored there
  // directly.
  Target& Prepare(const SpacePicture& picture, GLuint& texture) {
    Target& target = targets[picture.target];
    if (!target.frame) {
      glGenFramebuffers(1, &target.frame);
      glGenFramebuffers(1, &target.result);
      glGenRenderbuffers(1, &target.color);
      glGenRenderbuffers(1, &target.depth);
      glGenTextures(1, &texture);
    }
    // While the camera moves, the picture may be less sharp if the processor draws it, because a smooth movement is
    // more important.
    const bool isRough = isProcessorDrawing && picture.isFlight;
    const GLsizei samples = isRough ? 0 : 4;
    // Seven tenths of the size, for example 701 for 1000. The added 1 keeps a tiny picture from
    // shrinking to 0.
    const int width = isRough ? picture.width * 7 / 10 + 1 : picture.width;
    const int height = isRough ? picture.height * 7 / 10 + 1 : picture.height;
    // With an unchanged size the old contents stay, which drawing only the changed areas relies
    // on. New storage has no defined contents, so the caller's changes must then cover the whole
    // picture.
    if (target.width == width && target.height == height) return target;
    target.width = width;
    target.height = height;
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glBindRenderbuffer(GL_RENDERBUFFER, target.color);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, target.width, target.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, target.color);
    glBindRenderbuffer(GL_RENDERBUFFER, target.depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH_COMPONENT24, target.width, target.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, target.depth);
    glBindFramebuffer(GL_FRAMEBUFFER, target.result);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, target.width, target.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // The default filter expects smaller levels of the texture, which don't exist here; without
    // this line it couldn't be sampled.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    return target;
  }
};

SpaceRenderer::SpaceRenderer() : inside_(std::make_unique<Inside>()) {}

// The first call begins the program, and a later one finishes it once it is compiled. After that,
// calls do nothing.
void SpaceRenderer::Prepare() {
  constexpr std::size_t usual = 1 | 8;  // a texture and gloss
  SurfaceProgram& program = inside_->programs[usual];
  if (!program.name) {
    program = Begin(usual);
  } else if (!program.isFinished && IsProgramCompiled(program.name)) {
    FinishSurface(program);
  }
}

// OpenGL ignores the name 0 when deleting, so programs and buffers that were never made need no
// test.
SpaceRenderer::~SpaceRenderer() {
  for (const SurfaceProgram& program : inside_->programs) glDeleteProgram(program.name);
  glDeleteBuffers(1, &inside_->instances);
  for (const auto& [mesh, shape] : inside_->shapes) {
    glDeleteVertexArrays(1, &shape.arrays);
    glDeleteBuffers(1, &shape.vertices);
    glDeleteBuffers(1, &shape.triangles);
  }
  for (const auto& [number, target] : inside_->targets) {
    glDeleteFramebuffers(1, &target.frame);
    glDeleteFramebuffers(1, &target.result);
    glDeleteRenderbuffers(1, &target.color);
    glDeleteRenderbuffers(1, &target.depth);
  }
}

void SpaceRenderer::Draw(const SpacePicture& picture, std::unordered_map<int, unsigned>& textures,
                         const Areas& changes) {
  const Target& target = inside_->Prepare(picture, textures[picture.target]);
  float size = 0;
  for (const Bounds& area : changes.Boxes()) size += area.Size();
  // For graphics cards, drawing the whole picture anew is faster than changing a large part of it.
  constexpr float large = 1.2f;
  // Overlapping areas count more than once in `size`. Without changes the list is empty, and
  // nothing is drawn or copied.
  const std::vector<Bounds> areas = size < large ? changes.Boxes() : std::vector{Bounds::Everywhere()};
  // Converts -1 to 1 into 0 to `size`: 0.5 in a width of 800 gives 1.5 / 2 * 800 = 600. Areas that
  // share an edge round to the same pixel, so no gap opens between them.
  const auto pixel = [](float place, int size) {
    return static_cast<int>(std::lround((std::clamp(place, -1.0f, 1.0f) + 1) / 2 * static_cast<float>(size)));
  };
  struct Box {
    int left, bottom, right, top;
  };
  std::vector<Box> boxes;
  glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
  glViewport(0, 0, target.width, target.height);
  glEnable(GL_SCISSOR_TEST);
  glEnable(GL_DEPTH_TEST);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glClearColor(0, 0, 0, 0);
  for (const Bounds& area : areas) {
    const Box& box = boxes.emplace_back(pixel(area.left, target.width), pixel(area.bottom, target.height),
                                        pixel(area.right, target.width), pixel(area.top, target.height));
    // glClear ignores the viewport, so only the scissor keeps it from wiping what remains from the
    // earlier picture. Each area is cleared just before it is drawn, so transparent models aren't
    // blended twice where areas overlap.
    glScissor(box.left, box.bottom, box.right - box.left, box.top - box.bottom);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    DrawModels(picture, textures, area);
  }
  // The scissor would also limit the copying below to the last area.
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_DEPTH_TEST);

  // Copies the areas together at the end: it takes some time whenever drawing goes on in another framebuffer.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target.frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.result);
  for (const auto& [left, bottom, right, top] : boxes) {
    // This also merges the samples of each pixel. OpenGL ES demands equal rectangles on both sides
    // when the source has several samples.
    glBlitFramebuffer(left, bottom, right, top, left, bottom, right, top, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  }
}

void SpaceRenderer::DrawModels(const SpacePicture& picture, std::unordered_map<int, unsigned>& textures,
                               const Bounds& area) {
  std::size_t sent = 0;  // where the data of the next models begin in the graphics card's buffer, in bytes
  const std::vector<std::size_t> counts = inside_->SendInstances(picture, area);
  for (std::size_t i = 0; i < picture.parts.size(); ++i) {
    if (counts[i] == 0) continue;
    const SpacePicture::Part& part = picture.parts[i];
    const Shape& shape = inside_->Get(part.mesh);
    inside_->Use(LooksOf(part), picture);
    const int used[] = {part.texture, part.bumps, part.glossiness};
    for (int unit = 0; unit < 3; ++unit) {
      glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
      glBindTexture(GL_TEXTURE_2D, used[unit] >= 0 ? textures[used[unit]] : 0);
    }
    // Transparent models are still hidden by nearer opaque ones, but leave no depth, so they don't
    // hide transparent ones drawn later.
    glDepthMask(part.isClear ? GL_FALSE : GL_TRUE);
    glBindVertexArray(shape.arrays);
    // Get binds another buffer when it meets a mesh for the first time, so this can't move out of
    // the loop.
    glBindBuffer(GL_ARRAY_BUFFER, inside_->instances);
    // The draw call can't name a first copy, so the attributes are pointed at this part's data
    // instead.
    for (GLuint row = 0; row < 3; ++row) TellPoint(3 + row, 4, sizeof(Instance), sent + row * 16);
    TellPoint(6, 4, sizeof(Instance), sent + offsetof(Instance, color));
    TellPoint(7, 1, sizeof(Instance), sent + offsetof(Instance, gloss));
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(part.mesh->triangles.size()), GL_UNSIGNED_INT, nullptr,
                            static_cast<GLsizei>(counts[i]));
    sent += counts[i] * sizeof(Instance);
  }
  glActiveTexture(GL_TEXTURE0);
  // glClear leaves the depth alone while this mask is off, so the next area would otherwise keep
  // old depths.
  glDepthMask(GL_TRUE);
}

}  // namespace veloria
