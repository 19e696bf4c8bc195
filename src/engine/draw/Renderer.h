#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/Textures.h"

namespace veloria {

// Sends a frame to the graphics card over OpenGL ES 3. The window's context must be current.
class Renderer {
 public:
  Renderer();
  ~Renderer();
  Renderer(const Renderer&) = delete;

  void Upload(std::vector<Textures::Upload> uploads);
  // Draws a frame of this many pixels. The canvas lies in its middle, and the background continues beside it. Only the
  // parts that have changed are drawn, unless the frame's size has changed. The lowest drawing layer is kept as a
  // separate picture, which is copied into each frame.
  void Draw(const DrawList& list, int width, int height, float scale, const Changes& changes);
  // Stores the last drawn frame as the picture of the lowest drawing layer.
  void KeepFrame();
  // Copies the drawn frame to the picture that the window shows next: all of it, or what this picture lacks.
  void CopyToWindow(bool isWhole);
  // Gives back the memory that the graphics driver keeps to compile shaders. It takes that memory again when needed.
  static void FreeCompiler();
  // The pixels of the frame, beginning with the top row: red, green, blue and alpha.
  std::vector<std::uint8_t> ReadPixels() const;

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
