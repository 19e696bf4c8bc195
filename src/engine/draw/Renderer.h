#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/Textures.h"

namespace veloria {

// Sends a recorded frame to the graphics card over OpenGL ES 3. The context of the window must be current.
class Renderer {
 public:
  Renderer();
  ~Renderer();
  Renderer(const Renderer&) = delete;

  void Upload(std::vector<Textures::Upload> uploads);
  // Draws the canvas in the middle of a frame of this many pixels; its ground goes on beside it. Only what has changed
  // is drawn anew, unless the frame has another size than before. The lowest layer has a picture of its own, from which
  // it is copied.
  void Draw(const DrawList& list, int width, int height, float scale, const Changes& changes);
  // What the frame shows is the lowest layer from now on.
  void KeepFrame();
  // Puts the frame on the screen.
  void Show() const;
  // The frame, rows from the top, four bytes a pixel.
  std::vector<std::uint8_t> ReadPixels() const;

 private:
  void DrawBatches(const DrawList& list, const float* view, std::size_t begin, std::size_t end);

  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
