#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/draw/Picture.h"

namespace veloria {

// The content of a picture: a drawing, or pixels.
struct PictureSource {
  std::string name;
  Vec2 size;
  std::string svg;
  std::string file;  // where the whole drawing will lie, if the browser hasn't loaded more than its size yet
  std::function<std::string(const std::string&)> change;  // what makes this drawing of the one in `file`, if anything
  int width = 0;                                          // the picture's width in pixels
  int height = 0;
  std::vector<std::uint8_t> pixels;
  // If only the graphics card gets the pixels: puts them onto the texture that OpenGL has bound.
  std::function<void()> paint;
  bool isOpaque = false;  // whether all pixels are known to be opaque
  int version = 0;        // a number that grows whenever the picture's pixels are replaced
  int edition = 0;        // a number that grows whenever another picture takes over this one's name

  // A round area in a drawing in which another picture is shown.
  struct Window {
    std::shared_ptr<const PictureSource> seen;
    Rect rect;  // the round area in which the other picture is shown, in the drawing's units from its upper left
    float zoom = 1;
  };
  Window window;

  // Whether the drawing is there, and not only its size.
  bool IsHere() const;
  // Makes room for new pixels in place of the old content.
  void Replace(int newWidth, int newHeight, bool areOpaque);
  // Renders the picture in this size. Each pixel has red, green, blue and alpha. Any thread may call this.
  std::vector<std::uint8_t> Render(int renderWidth, int renderHeight) const;
  // Renders some rows of a drawing of this size, in which no other picture is seen. `drawn` is where the first row
  // goes.
  void RenderRows(int renderWidth, int renderHeight, int first, int rows, std::uint8_t* drawn) const;
};

// Reads an SVG file and makes another drawing of it, for example with other colours. `change` gets the file's text. Any
// thread may call it later, too, if a browser still has to load the file.
Picture ReadChanged(const std::string& path, std::string name, std::function<std::string(const std::string&)> change);

// Makes a copy of a drawing that shows the middle of another picture in a round area. `window` is this area in the
// drawing's units, measured from the drawing's upper left. At a zoom of 1 the other picture's whole width or height is
// seen.
Picture WithWindow(const Picture& drawing, const Rect& window, const Picture& seen, float zoom = 1);

}  // namespace veloria
