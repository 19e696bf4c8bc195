#include "engine/draw/Renderer.h"

#include <GLES3/gl3.h>

#include <bit>
#include <cmath>
#include <cstddef>
#include <cstring>
#include <ranges>
#include <span>
#include <unordered_map>
#include <unordered_set>

#include "engine/draw/CanvasPlace.h"
#include "engine/draw/Program.h"
#include "engine/draw/Shaders.h"
#include "engine/space/SpaceRenderer.h"

namespace veloria {

namespace {

struct Program {
  GLuint name = 0;
  GLint view = -1;
};

Program Begin(Batch::Kind kind, bool isClipped, bool hasPages) {
  return {BeginProgram(QuadVertexShader(), QuadFragmentShader(kind, isClipped, hasPages))};
}

void Finish(Program& program, bool isClipped = false) {
  FinishProgram(program.name);
  program.view = glGetUniformLocation(program.name, "view");
  if (isClipped) glUniformBlockBinding(program.name, glGetUniformBlockIndex(program.name, "Clips"), 0);
}

void SwapRedAndBlue(std::vector<std::uint8_t>& pixels) {
  // Reads a pixel's four bytes as one number. From this the compiler makes code that changes many pixels at once.
  for (std::size_t i = 0; i < pixels.size(); i += 4) {
    std::uint32_t pixel = 0;
    std::memcpy(&pixel, &pixels[i], 4);
    pixel = (pixel & 0xFF00FF00) | (pixel >> 16 & 0xFF) | (pixel & 0xFF) << 16;
    std::memcpy(&pixels[i], &pixel, 4);
  }
}

GLuint MakeTexture(GLenum kind, GLint smoothing = GL_LINEAR) {
  GLuint texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(kind, texture);
  for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(kind, filter, smoothing);
  for (const GLenum edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(kind, edge, GL_CLAMP_TO_EDGE);
  return texture;
}

// Begins a program that shows a picture as it is.
Program BeginPlain(const std::string& vertexShader) { return {BeginProgram(vertexShader, FilmFragmentShader())}; }

// Makes a picture half as large. The graphics card could do this, too. But on machines without one, compiling the
// shaders that shrink pictures takes much longer.
void Halve(Textures::Upload& upload) {
  const std::size_t row = static_cast<std::size_t>(upload.width) * 4;
  const std::size_t right = upload.width > 1 ? 4 : 0;
  const std::size_t below = upload.height > 1 ? row : 0;
  upload.width = std::max(1, upload.width / 2);
  upload.height = std::max(1, upload.height / 2);
  std::uint8_t* to = upload.pixels.data();
  for (int y = 0; y < upload.height; ++y) {
    const std::uint8_t* from = upload.pixels.data() + y * row * 2;
    for (int x = 0; x < upload.width; ++x, from += 8) {
      for (const std::uint8_t* part = from; part < from + 4; ++part) {
        *to++ = static_cast<std::uint8_t>((part[0] + part[right] + part[below] + part[right + below] + 2) / 4);
      }
    }
  }
}

// The order of colours in frames and films. If the processor draws, that is the order in which windows store them,
// because a frame can then be copied to the window as it is, and a film be enlarged by a quicker way of the driver.
GLenum ColorOrder() {
  constexpr GLenum blueFirst = 0x80E1;  // GL_BGRA_EXT, whose header compiles only after that of OpenGL ES
  return IsProcessorDrawing() ? blueFirst : GL_RGBA;
}

// A picture in the graphics card's memory that can be drawn on. Its rows begin at the top.
struct Surface {
  GLuint buffer = 0;
  const GLuint pixels = MakeTexture(GL_TEXTURE_2D, GL_NEAREST);  // copied pixel by pixel, and never enlarged

  Surface() { glGenFramebuffers(1, &buffer); }
  ~Surface() {
    glDeleteFramebuffers(1, &buffer);
    glDeleteTextures(1, &pixels);
  }
  Surface(const Surface&) = delete;
  void SetSize(int width, int height) const {
    glBindFramebuffer(GL_FRAMEBUFFER, buffer);
    glBindTexture(GL_TEXTURE_2D, pixels);
    const GLenum colors = ColorOrder();
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(colors), width, height, 0, colors, GL_UNSIGNED_BYTE, nullptr);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, pixels, 0);
    glBindTexture(GL_TEXTURE_2D, 0);  // browsers draw nothing on a surface that could still be read
  }
};

// Covers a surface or the window with a surface of the same size. The fragment shader is that of films.
constexpr const char* copyingVertexShader = R"(#version 300 es
uniform highp vec4 view;  // says by its second number, 1 or -1, whether the rows begin at the same end
out highp vec2 texel;
void main() {
  vec2 corner = vec2(gl_VertexID == 1 || gl_VertexID == 2, gl_VertexID > 1) * 2.0 - 1.0;
  texel = (corner * view.xy * 0.5 + 0.5).yx;
  gl_Position = vec4(corner, 0.0, 1.0);
}
)";

// A part of the frame that is drawn anew, and the rectangles that are seen there.
struct Part {
  // Rectangles of one batch.
  struct Run {
    const Batch* batch;
    std::size_t start;  // where the first rectangle lies among all those that are sent for this frame
    std::size_t count;
  };
  PixelBox box;
  std::vector<Run> runs;
  bool isHidden = false;  // whether a rectangle hides everything that the part has shown before
};

}  // namespace

struct Renderer::Inside {
  // The shader programs for drawing rectangles: one for each kind, with and without clipping, and for one or several
  // texture pages. Each program is compiled when it is first used.
  Program programs[Batch::KindCount][2][2];
  GLuint quads = 0;
  GLuint clips = 0;
  GLuint emptying = 0;  // the framebuffer by which areas of texture pages are emptied
  GLuint arrays = 0;
  std::unordered_map<int, GLuint> textures;  // the graphics card's own number for each of the game's textures
  std::unordered_map<int, int> pages;        // for how many pages each texture has room, by the texture's number
  std::unordered_set<int> opaque;            // the textures that hide everything below them, such as those of films
  std::unique_ptr<SpaceRenderer> space;      // draws three-dimensional scenes; made when it is first used
  std::vector<SpacePicture> spaces;          // the three-dimensional scenes that the textures show now

  // The last frame. It stays in memory, so that the next frame has to change only a part of it.
  Surface frame;
  Surface ground;  // the lowest drawing layer as a picture, so that it needn't be drawn again while it stands still
  int width = 0;
  int height = 0;
  CanvasPlace place;
  Program copying;         // the program that copies surfaces
  Program film;            // the program that draws a film without any effects
  GLuint noArrays = 0;     // for `copying`, which reads no data of rectangles
  GLsync drawn = nullptr;  // tells when the last frame is drawn, if another process does that
  std::vector<Quad> sent;  // the rectangles that the present frame sends to the graphics card
  Areas unshown;           // where the frame has changed since it was last copied to the window

  // If the window's size has changed, gives the same size to the pictures in the graphics card's memory into which
  // frames are drawn. Returns whether the size has changed.
  bool PrepareFrame(int newWidth, int newHeight, float scale) {
    place = {newWidth, newHeight, scale};
    const bool isSame = width == newWidth && height == newHeight;
    if (!isSame) {
      width = newWidth;
      height = newHeight;
      ground.SetSize(width, height);
      frame.SetSize(width, height);
    }
    return !isSame;
  }

  // Whether a rectangle hides everything below it.
  bool IsSolid(const Batch& batch, const Quad& quad) const {
    const auto isSolid = [](std::uint32_t color) { return color >> 24 == 255; };
    const bool isFilm = batch.kind == Batch::Picture && opaque.contains(batch.texture) && isSolid(quad.fill[0]);
    const bool isPlain = batch.kind == Batch::Plain && std::ranges::all_of(quad.fill, isSolid);
    const bool isUpright = quad.right.y == 0 && quad.up.x == 0;
    return (isFilm || isPlain) && isUpright && quad.clip < 0;
  }

  // Whether rectangles show nothing but a film as it is.
  bool AreFilm(const Batch& batch, std::span<const Quad> quads) const {
    return batch.kind == Batch::Picture && !batch.isClipped && opaque.contains(batch.texture) &&
           std::ranges::all_of(quads, [](const Quad& quad) { return quad.fill[0] == 0xFFFFFFFF; });
  }

  // Finds the rectangles that are seen in a part of the frame, from the lowest to the highest one, and notes whether
  // one of them hides all that the part has shown before.
  auto Seen(std::span<const Batch> batches, Part& part) const {
    // A rectangle that only touches the part counts as seen there, because positions on the canvas are rounded.
    constexpr float little = 0.5f;
    const Bounds shown = place.ToCanvas(part.box).Grown(little);
    // The driver rounds positions, too, so a rectangle may cover a pixel more or less than it should.
    const float rounding = 0.01f * place.PixelSize();
    std::vector<PixelBox> solid;
    std::vector<std::pair<const Batch*, const Quad*>> seen;
    // Begins with the highest rectangle, to leave out what lies wholly below a film or a plain ground.
    for (const Batch& batch : batches | std::views::reverse) {
      for (const Quad& quad : batch.quads | std::views::reverse) {
        const Bounds bounds = BoundsOf(quad);
        if (!bounds.Meets(shown)) continue;
        const PixelBox own = solid.empty() ? PixelBox() : place.Covered(bounds.Grown(rounding)).Common(part.box);
        if (std::ranges::any_of(solid, [&](const PixelBox& box) { return box.Common(own) == own; })) continue;
        seen.emplace_back(&batch, &quad);
        if (IsSolid(batch, quad)) solid.push_back(place.Covered(bounds.Grown(-rounding)));
      }
    }
    part.isHidden = std::ranges::any_of(solid, [&](const PixelBox& box) { return box.Common(part.box) == part.box; });
    std::ranges::reverse(seen);
    return seen;
  }

  // Finds the rectangles that are seen in these areas, and adds them to those that are sent to the graphics card.
  std::vector<Part> Choose(std::span<const Batch> batches, const Areas& areas) {
    std::vector<Part> parts;
    for (const Bounds& area : areas.Boxes()) {
      Part& part = parts.emplace_back(place.ToPixels(area));
      for (const auto& [batch, quad] : Seen(batches, part)) {
        if (part.runs.empty() || part.runs.back().batch != batch) part.runs.push_back({batch, sent.size(), 0});
        ++part.runs.back().count;
        sent.push_back(*quad);
      }
    }
    return parts;
  }

  void Send(const std::vector<ClipShape>& shapes) const {
    glBindBuffer(GL_UNIFORM_BUFFER, clips);
    glBufferData(GL_UNIFORM_BUFFER, sizeof(ClipShape) * DrawList::maxClips, nullptr, GL_STREAM_DRAW);
    if (!shapes.empty()) {
      glBufferSubData(GL_UNIFORM_BUFFER, 0, static_cast<GLsizeiptr>(sizeof(ClipShape) * shapes.size()), shapes.data());
    }
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, clips);
    glBindBuffer(GL_ARRAY_BUFFER, quads);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(sent.size() * sizeof(Quad)), sent.data(), GL_STREAM_DRAW);
  }

  void LimitTo(const PixelBox& box) const {
    glViewport(0, 0, width, height);
    glEnable(GL_SCISSOR_TEST);
    glScissor(box.left, box.top, box.right - box.left, box.bottom - box.top);
  }

  // Copies a part of a surface to the same place of the one on which OpenGL draws, or of the window. If the processor
  // draws, `glBlitFramebuffer` would take much longer, because it lets all earlier drawing end first.
  void Copy(const Surface& surface, const PixelBox& box, bool isForWindow = false) {
    if (!copying.name) copying = BeginPlain(copyingVertexShader);
    if (copying.view < 0) Finish(copying);
    glUseProgram(copying.name);
    glUniform4f(copying.view, 1, isForWindow ? -1 : 1, 0, 0);
    glBindTexture(GL_TEXTURE_2D, surface.pixels);
    glBindVertexArray(noArrays);
    // The rows of a window begin at the bottom.
    LimitTo(isForWindow ? PixelBox{box.left, height - box.bottom, box.right, height - box.top} : box);
    glDisable(GL_BLEND);
    glDrawArrays(GL_TRIANGLE_FAN, 0, 4);
    glEnable(GL_BLEND);
    glBindTexture(GL_TEXTURE_2D, 0);
  }

  // Draws a part of the frame anew, on the same part of `base`, or on black.
  void Draw(const Part& part, const Surface* base) {
    if (base && !part.isHidden) {
      Copy(*base, part.box);
    } else {
      LimitTo(part.box);
      if (!part.isHidden) glClear(GL_COLOR_BUFFER_BIT);
    }
    const std::array<float, 4> view = place.View();
    glBindVertexArray(arrays);
    for (const auto& [batch, start, count] : part.runs) {
      const bool hasPages = batch->texture >= 0 && batch->texture < Textures::firstOwn;
      const bool areFilm = AreFilm(*batch, std::span(sent).subspan(start, count));
      Program& program = areFilm ? film : programs[batch->kind][batch->isClipped][hasPages];
      if (!program.name) {
        program = areFilm ? BeginPlain(FilmVertexShader()) : Begin(batch->kind, batch->isClipped, hasPages);
      }
      if (program.view < 0) Finish(program, batch->isClipped);
      glUseProgram(program.name);
      glUniform4fv(program.view, 1, view.data());
      if (batch->texture >= 0) {
        glBindTexture(hasPages ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D, textures[batch->texture]);
      }
      PointAt(start * sizeof(Quad));
      if (areFilm) glDisable(GL_BLEND);
      glDrawArraysInstanced(areFilm ? GL_TRIANGLE_FAN : GL_TRIANGLE_STRIP, 0, 4, static_cast<GLsizei>(count));
      if (areFilm) glEnable(GL_BLEND);
    }
  }

  // Calls `act` for each shader program that a page may need, with what it can draw.
  template <typename Act>
  void ForPrograms(Act act) {
    for (int kind = 0; kind < Batch::KindCount; ++kind) {
      for (const bool isClipped : {false, true}) {
        for (const bool hasPages : {false, true}) {
          if (hasPages && kind < Batch::Picture) continue;
          act(programs[kind][isClipped][hasPages], static_cast<Batch::Kind>(kind), isClipped, hasPages);
        }
      }
    }
  }

  // Begins to compile all shader programs, so that no page has to wait when it first needs one.
  void BeginPrograms() {
    constexpr struct {
      Batch::Kind kind;
      bool isClipped;
      bool hasPages;
    } first[] = {{Batch::Box, false, false},  {Batch::Plain, false, false},   {Batch::Picture, false, true},
                 {Batch::Mixed, true, true},  {Batch::SoftBox, false, false}, {Batch::Picture, true, true},
                 {Batch::Mixed, false, true}, {Batch::Box, true, false}};
    for (const auto& [kind, isClipped, hasPages] : first) {
      programs[kind][isClipped][hasPages] = Begin(kind, isClipped, hasPages);
    }
    copying = BeginPlain(copyingVertexShader);
    glFlush();  // or the other process hears of this only together with the first frame
    film = BeginPlain(FilmVertexShader());
    space = std::make_unique<SpaceRenderer>();
    space->Prepare();
    ForPrograms([](Program& program, Batch::Kind kind, bool isClipped, bool hasPages) {
      if (!program.name) program = Begin(kind, isClipped, hasPages);
    });
    glFlush();
  }

  // Whether the last frame is drawn, and not only sent.
  bool HasCaughtUp() const {
    GLint state = GL_UNSIGNALED;
    if (drawn) glGetSynciv(drawn, GL_SYNC_STATUS, 1, nullptr, &state);
    return state == GL_SIGNALED;
  }

  // Asks for the result of one more program that is compiled, so that no page has to ask for many. A browser answers
  // only when it has drawn everything that it was sent before.
  void FinishAnotherProgram() {
    bool isFree = true;
    const auto finish = [&](Program& program, bool isClipped = false) {
      if (!isFree || program.view >= 0 || !IsProgramCompiled(program.name)) return;
      Finish(program, isClipped);
      isFree = false;
    };
    ForPrograms([&](Program& program, Batch::Kind, bool isClipped, bool) { finish(program, isClipped); });
    finish(copying);
    finish(film);
    if (isFree) space->Prepare();
  }

  // Binds the texture that holds this page of pictures. The texture has room for one page at first, and grows when
  // needed, because each page takes 16 MB: to two and four pages, or one by one on a phone, which has less memory.
  void BindPage(int page) {
    const int number = page / Textures::pagesTogether;
    const int needed = page % Textures::pagesTogether + 1;
    GLuint& texture = textures[number];
    int& room = pages[number];
    if (needed <= room) return glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    const GLuint old = std::exchange(texture, MakeTexture(GL_TEXTURE_2D_ARRAY));
    const int wanted = IsDrawnAside() ? needed : static_cast<int>(std::bit_ceil(static_cast<unsigned>(needed)));
    const int held = std::exchange(room, wanted);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, Textures::pageSize, Textures::pageSize, room);
    GLuint buffer = 0;
    glGenFramebuffers(1, &buffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, buffer);
    for (int i = 0; i < held; ++i) {
      glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, old, 0, i);
      glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, i, 0, 0, Textures::pageSize, Textures::pageSize);
    }
    glDeleteFramebuffers(1, &buffer);
    glDeleteTextures(1, &old);
  }

  // Makes an area of a texture page transparent.
  void Empty(const Textures::Upload& area) {
    if (!emptying) glGenFramebuffers(1, &emptying);
    glBindFramebuffer(GL_FRAMEBUFFER, emptying);
    glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, textures[area.texture / Textures::pagesTogether], 0,
                              area.texture % Textures::pagesTogether);
    glEnable(GL_SCISSOR_TEST);
    glScissor(area.x, area.y, area.width, area.height);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
  }

  // Tells the graphics card where the buffer contains the data of the rectangles. They begin at the byte `start`.
  void PointAt(std::size_t start) const {
    const auto place = [&](std::size_t offset) { return reinterpret_cast<const void*>(start + offset); };
    constexpr GLsizei stride = sizeof(Quad);
    glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, stride, place(offsetof(Quad, right)));
    glVertexAttribPointer(1, 4, GL_FLOAT, GL_FALSE, stride, place(offsetof(Quad, center)));
    glVertexAttribPointer(2, 4, GL_FLOAT, GL_FALSE, stride, place(offsetof(Quad, from)));
    glVertexAttribPointer(3, 4, GL_FLOAT, GL_FALSE, stride, place(offsetof(Quad, corners)));
    glVertexAttribPointer(4, 4, GL_FLOAT, GL_FALSE, stride, place(offsetof(Quad, border)));
    for (GLuint i = 0; i < 6; ++i) {
      glVertexAttribPointer(5 + i, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, place(offsetof(Quad, fill) + i * 4));
    }
  }
};

Renderer::Renderer() : inside_(std::make_unique<Inside>()) {
  glGenBuffers(1, &inside_->quads);
  glGenBuffers(1, &inside_->clips);
  glGenVertexArrays(1, &inside_->noArrays);
  glGenVertexArrays(1, &inside_->arrays);
  glBindVertexArray(inside_->arrays);
  for (GLuint i = 0; i < 11; ++i) {
    glEnableVertexAttribArray(i);
    glVertexAttribDivisor(i, 1);
  }
  if (IsDrawnAside()) inside_->BeginPrograms();
}

Renderer::~Renderer() {
  for (const auto& programs : inside_->programs) {
    for (const auto& pair : programs) {
      for (const Program& program : pair) glDeleteProgram(program.name);
    }
  }
  if (inside_->drawn) glDeleteSync(inside_->drawn);
  for (const auto& [number, texture] : inside_->textures) glDeleteTextures(1, &texture);
  glDeleteFramebuffers(1, &inside_->emptying);
  glDeleteBuffers(1, &inside_->quads);
  glDeleteBuffers(1, &inside_->clips);
  glDeleteVertexArrays(1, &inside_->arrays);
  glDeleteVertexArrays(1, &inside_->noArrays);
  for (const GLuint program : {inside_->copying.name, inside_->film.name}) glDeleteProgram(program);
}

void Renderer::FreeCompiler() { glReleaseShaderCompiler(); }

void Renderer::Upload(std::vector<Textures::Upload> uploads) {
  if (IsDrawnAside() && inside_->HasCaughtUp()) inside_->FinishAnotherProgram();
  for (Textures::Upload& upload : uploads) {
    if (upload.texture < Textures::firstOwn) {
      inside_->BindPage(upload.texture);
      if (upload.pixels.empty()) {
        inside_->Empty(upload);
        continue;
      }
      glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, upload.x, upload.y, upload.texture % Textures::pagesTogether,
                      upload.width, upload.height, 1, GL_RGBA, GL_UNSIGNED_BYTE, upload.pixels.data());
      continue;
    }
    if (upload.isOpaque) {
      inside_->opaque.insert(upload.texture);
    } else {
      inside_->opaque.erase(upload.texture);
    }
    GLuint& texture = inside_->textures[upload.texture];
    if (texture == 0) texture = MakeTexture(GL_TEXTURE_2D);
    glBindTexture(GL_TEXTURE_2D, texture);
    if (upload.paint) {
      upload.paint();
      continue;
    }
    const GLenum colors = upload.isOpaque ? ColorOrder() : GL_RGBA;
    if (colors != GL_RGBA) SwapRedAndBlue(upload.pixels);
    const auto send = [&](int size) {
      glTexImage2D(GL_TEXTURE_2D, size, static_cast<GLint>(colors), upload.width, upload.height, 0, colors,
                   GL_UNSIGNED_BYTE, upload.pixels.data());
    };
    send(0);
    if (!upload.hasSmallerSizes) continue;
    // All three-dimensional scenes are drawn anew, because this new texture may belong to one of their models.
    inside_->spaces.clear();
    for (int size = 1; upload.width > 1 || upload.height > 1; ++size) {
      Halve(upload);
      send(size);
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  }
}

void Renderer::Draw(const DrawList& list, int width, int height, float scale, const Changes& changes) {
  for (const SpacePicture& picture : list.spaces) {
    const auto old = std::ranges::find(inside_->spaces, picture.target, &SpacePicture::target);
    const Areas moved = old == inside_->spaces.end() ? Bounds::Everywhere() : picture.ChangesSince(*old);
    if (moved.IsEmpty()) continue;
    if (!inside_->space) inside_->space = std::make_unique<SpaceRenderer>();
    inside_->space->Draw(picture, inside_->textures, moved);
  }
  inside_->spaces = list.spaces;

  const bool isNew = inside_->PrepareFrame(width, height, scale);
  const auto areasOf = [isNew](const Areas& changed) {
    if (isNew) return Areas(Bounds::Everywhere());
    if (!IsDrawnAside()) return changed;
    Areas joined(400 * 400);
    for (const Bounds& box : changed.Boxes()) joined.Include(box);
    return joined;
  };
  const std::span batches = list.Batches();
  const std::size_t still = list.LayerStart();
  inside_->sent.clear();
  std::vector<Part> below;
  if (still > 0) below = inside_->Choose(batches.first(still), areasOf(changes.below));
  const std::vector<Part> above = inside_->Choose(batches.subspan(still), areasOf(changes.all));
  inside_->Send(list.Clips());

  glDisable(GL_DEPTH_TEST);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glClearColor(0, 0, 0, 1);
  if (!below.empty()) glBindFramebuffer(GL_FRAMEBUFFER, inside_->ground.buffer);
  for (const Part& part : below) inside_->Draw(part, nullptr);
  glBindFramebuffer(GL_FRAMEBUFFER, inside_->frame.buffer);
  for (const Part& part : above) {
    inside_->Draw(part, still > 0 ? &inside_->ground : nullptr);
    inside_->unshown.Include(inside_->place.ToCanvas(part.box));
  }
}

void Renderer::KeepFrame() {
  glBindFramebuffer(GL_FRAMEBUFFER, inside_->ground.buffer);
  inside_->Copy(inside_->frame, {0, 0, inside_->width, inside_->height});
}

void Renderer::CopyToWindow(bool isWhole) {
  const Areas unshown = std::exchange(inside_->unshown, Areas());
  if (!isWhole && IsProcessorDrawing() && IsLastFrameKept()) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    for (const Bounds& area : unshown.Boxes()) inside_->Copy(inside_->frame, inside_->place.ToPixels(area), true);
    return;
  }
  const int width = inside_->width, height = inside_->height;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, inside_->frame.buffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glDisable(GL_SCISSOR_TEST);
  // This waits for the drawing to end, as showing the frame would do anyway. The rows of a window begin at the bottom.
  glBlitFramebuffer(0, 0, width, height, 0, height, width, 0, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  if (!IsDrawnAside()) return;
  if (inside_->drawn) glDeleteSync(inside_->drawn);
  inside_->drawn = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
}

std::vector<std::uint8_t> Renderer::ReadPixels() const {
  std::vector<std::uint8_t> pixels(static_cast<std::size_t>(inside_->width) * inside_->height * 4);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, inside_->frame.buffer);
  glReadPixels(0, 0, inside_->width, inside_->height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return pixels;
}

}  // namespace veloria
