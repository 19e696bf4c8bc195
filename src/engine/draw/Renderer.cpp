#include "engine/draw/Renderer.h"

#include <GLES3/gl3.h>

#include <bit>
#include <cmath>
#include <cstddef>
#include <unordered_map>

#include "engine/draw/Program.h"
#include "engine/draw/Shaders.h"
#include "engine/space/SpaceRenderer.h"

namespace veloria {

namespace {

struct Program {
  GLuint name = 0;
  GLint view = -1;
};

Program Link(Batch::Kind kind, bool isClipped, bool hasPages) {
  Program program;
  program.name = LinkProgram(QuadVertexShader(), QuadFragmentShader(kind, isClipped, hasPages));
  program.view = glGetUniformLocation(program.name, "view");
  if (isClipped) glUniformBlockBinding(program.name, glGetUniformBlockIndex(program.name, "Clips"), 0);
  return program;
}

GLuint MakeTexture(GLenum kind) {
  GLuint texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(kind, texture);
  for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(kind, filter, GL_LINEAR);
  for (const GLenum edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(kind, edge, GL_CLAMP_TO_EDGE);
  return texture;
}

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

// A picture in the graphics card's memory that can be drawn on.
struct Surface {
  GLuint buffer = 0;
  GLuint pixels = 0;

  Surface() {
    glGenFramebuffers(1, &buffer);
    glGenRenderbuffers(1, &pixels);
  }
  ~Surface() {
    glDeleteFramebuffers(1, &buffer);
    glDeleteRenderbuffers(1, &pixels);
  }
  Surface(const Surface&) = delete;
  void SetSize(int width, int height) const {
    glBindFramebuffer(GL_FRAMEBUFFER, buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, pixels);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, pixels);
  }
};

}  // namespace

struct Renderer::Inside {
  // The shader programs for drawing rectangles: one for each kind, with and without clipping, and for one or several
  // texture pages. Each program is compiled when it is first used.
  Program programs[Batch::KindCount][2][2];
  GLuint quads = 0;
  GLuint clips = 0;
  GLuint arrays = 0;
  std::unordered_map<int, GLuint> textures;  // the graphics card's own number for each of the game's textures
  std::unordered_map<int, int> pages;        // for how many pages each texture has room, by the texture's number
  std::unique_ptr<SpaceRenderer> space;      // draws three-dimensional scenes; made when it is first used
  std::vector<SpacePicture> spaces;          // the three-dimensional scenes that the textures show now

  // The last frame. It stays in memory, so that the next frame has to change only a part of it.
  Surface frame;
  Surface ground;  // the lowest drawing layer as a picture, so that it needn't be drawn again while it stands still
  int width = 0;
  int height = 0;

  // If the window's size has changed, gives the same size to the pictures in the graphics card's memory into which
  // frames are drawn. Returns whether the size has changed.
  bool PrepareFrame(int newWidth, int newHeight) {
    const bool isSame = width == newWidth && height == newHeight;
    if (!isSame) {
      width = newWidth;
      height = newHeight;
      ground.SetSize(width, height);
      frame.SetSize(width, height);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, frame.buffer);
    return !isSame;
  }

  // Binds the texture that holds this page of pictures. The texture has room for one page at first, and grows to two
  // and four when needed, because each page takes 16 MB.
  void BindPage(int page) {
    const int number = page / Textures::pagesTogether;
    const int needed = page % Textures::pagesTogether + 1;
    GLuint& texture = textures[number];
    int& room = pages[number];
    if (needed <= room) return glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    const GLuint old = std::exchange(texture, MakeTexture(GL_TEXTURE_2D_ARRAY));
    const int held = std::exchange(room, static_cast<int>(std::bit_ceil(static_cast<unsigned>(needed))));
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
  glGenVertexArrays(1, &inside_->arrays);
  glBindVertexArray(inside_->arrays);
  for (GLuint i = 0; i < 11; ++i) {
    glEnableVertexAttribArray(i);
    glVertexAttribDivisor(i, 1);
  }
}

Renderer::~Renderer() {
  for (const auto& programs : inside_->programs) {
    for (const auto& pair : programs) {
      for (const Program& program : pair) glDeleteProgram(program.name);
    }
  }
  for (const auto& [number, texture] : inside_->textures) glDeleteTextures(1, &texture);
  glDeleteBuffers(1, &inside_->quads);
  glDeleteBuffers(1, &inside_->clips);
  glDeleteVertexArrays(1, &inside_->arrays);
}

void Renderer::Upload(std::vector<Textures::Upload> uploads) {
  for (Textures::Upload& upload : uploads) {
    if (upload.texture < Textures::firstOwn) {
      inside_->BindPage(upload.texture);
      glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, upload.x, upload.y, upload.texture % Textures::pagesTogether,
                      upload.width, upload.height, 1, GL_RGBA, GL_UNSIGNED_BYTE, upload.pixels.data());
      continue;
    }
    GLuint& texture = inside_->textures[upload.texture];
    if (texture == 0) texture = MakeTexture(GL_TEXTURE_2D);
    glBindTexture(GL_TEXTURE_2D, texture);
    const auto send = [&](int size) {
      glTexImage2D(GL_TEXTURE_2D, size, GL_RGBA8, upload.width, upload.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                   upload.pixels.data());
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

  // The canvas is placed on whole pixels, so that sharp edges stay sharp.
  const auto fit = [&](float size) { return static_cast<int>(std::lround(size * scale)); };
  const int left = (width - fit(720)) / 2;
  const int bottom = (height - fit(1280)) / 2;
  const float view[] = {2 * scale / static_cast<float>(width), 2 * scale / static_cast<float>(height),
                        static_cast<float>(2 * left + fit(720)) / static_cast<float>(width) - 1,
                        static_cast<float>(2 * bottom + fit(1280)) / static_cast<float>(height) - 1};

  const bool isNew = inside_->PrepareFrame(width, height);
  glViewport(0, 0, width, height);
  glDisable(GL_DEPTH_TEST);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glEnable(GL_SCISSOR_TEST);
  const auto pixel = [scale](float place, int canvas, int start, int window) {
    const float from = std::floor(std::clamp(place, -10000.0f, 10000.0f) * scale + static_cast<float>(canvas) / 2);
    return std::clamp(start + static_cast<int>(from), 0, window);
  };
  glBindVertexArray(inside_->arrays);
  glBindBuffer(GL_UNIFORM_BUFFER, inside_->clips);
  glBufferData(GL_UNIFORM_BUFFER, sizeof(ClipShape) * DrawList::maxClips, nullptr, GL_STREAM_DRAW);
  if (!list.Clips().empty()) {
    glBufferSubData(GL_UNIFORM_BUFFER, 0, static_cast<GLsizeiptr>(sizeof(ClipShape) * list.Clips().size()),
                    list.Clips().data());
  }
  glBindBufferBase(GL_UNIFORM_BUFFER, 0, inside_->clips);

  std::size_t size = 0;
  for (const Batch& batch : list.Batches()) size += batch.quads.size() * sizeof(Quad);
  glBindBuffer(GL_ARRAY_BUFFER, inside_->quads);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(size), nullptr, GL_STREAM_DRAW);
  std::size_t sent = 0;
  for (const Batch& batch : list.Batches()) {
    const std::size_t bytes = batch.quads.size() * sizeof(Quad);
    glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(sent), static_cast<GLsizeiptr>(bytes), batch.quads.data());
    sent += bytes;
  }
  glClearColor(0, 0, 0, 1);
  const auto draw = [&](const Areas& areas, std::size_t begin, std::size_t end) {
    const bool isWhole =
        isNew || std::ranges::any_of(areas.Boxes(), [](const Bounds& box) { return box.right - box.left > 720; });
    for (const Bounds& changed : isWhole ? std::vector{Bounds::Everywhere()} : areas.Boxes()) {
      const int x = pixel(changed.left, fit(720), left, width);
      const int y = pixel(changed.bottom, fit(1280), bottom, height);
      const int right = std::min(pixel(changed.right, fit(720), left, width) + 1, width);
      const int top = std::min(pixel(changed.top, fit(1280), bottom, height) + 1, height);
      glScissor(x, y, right - x, top - y);
      if (begin > 0) {
        glBlitFramebuffer(x, y, right, top, x, y, right, top, GL_COLOR_BUFFER_BIT, GL_NEAREST);
      } else {
        glClear(GL_COLOR_BUFFER_BIT);
      }
      DrawBatches(list, view, begin, end);
    }
  };
  const std::size_t still = list.LayerStart();
  if (still > 0) {
    glBindFramebuffer(GL_FRAMEBUFFER, inside_->ground.buffer);
    draw(changes.below, 0, still);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, inside_->frame.buffer);
  }
  draw(changes.all, still, list.Batches().size());
  glDisable(GL_SCISSOR_TEST);
}

void Renderer::KeepFrame() {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, inside_->frame.buffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, inside_->ground.buffer);
  glBlitFramebuffer(0, 0, inside_->width, inside_->height, 0, 0, inside_->width, inside_->height, GL_COLOR_BUFFER_BIT,
                    GL_NEAREST);
}

void Renderer::DrawBatches(const DrawList& list, const float* view, std::size_t begin, std::size_t end) {
  std::size_t start = 0;
  for (std::size_t i = 0; i < end; ++i) {
    const Batch& batch = list.Batches()[i];
    const std::size_t bytes = batch.quads.size() * sizeof(Quad);
    if (i < begin) {
      start += bytes;
      continue;
    }
    const bool hasPages = batch.texture >= 0 && batch.texture < Textures::firstOwn;
    Program& program = inside_->programs[batch.kind][batch.isClipped][hasPages];
    if (!program.name) program = Link(batch.kind, batch.isClipped, hasPages);
    glUseProgram(program.name);
    glUniform4fv(program.view, 1, view);
    if (batch.texture >= 0) {
      glBindTexture(hasPages ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D, inside_->textures[batch.texture]);
    }
    inside_->PointAt(start);
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, static_cast<GLsizei>(batch.quads.size()));
    start += bytes;
  }
}

void Renderer::Show() const {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, inside_->frame.buffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glBlitFramebuffer(0, 0, inside_->width, inside_->height, 0, 0, inside_->width, inside_->height, GL_COLOR_BUFFER_BIT,
                    GL_NEAREST);
}

std::vector<std::uint8_t> Renderer::ReadPixels() const {
  const std::size_t row = static_cast<std::size_t>(inside_->width) * 4;
  std::vector<std::uint8_t> upward(row * inside_->height);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, inside_->frame.buffer);
  glReadPixels(0, 0, inside_->width, inside_->height, GL_RGBA, GL_UNSIGNED_BYTE, upward.data());
  std::vector<std::uint8_t> pixels;
  pixels.reserve(upward.size());
  for (auto end = upward.end(); end != upward.begin(); end -= static_cast<std::ptrdiff_t>(row)) {
    pixels.insert(pixels.end(), end - static_cast<std::ptrdiff_t>(row), end);
  }
  return pixels;
}

}  // namespace veloria
