#pragma once

#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"

namespace veloria {

// An animated picture from a GIF file, which starts again at its end. It is animated wherever its picture is shown.
class Flipbook {
 public:
  // Reads a GIF file. Throws Error if the bytes are no GIF, or one that would fill the memory.
  explicit Flipbook(std::string_view bytes);

  const Picture& Shown() const { return shown_; }
  void Step(float seconds);

 private:
  struct Page {
    std::vector<std::uint8_t> pixels;
    float seconds = 0;
  };
  int width_ = 0;
  int height_ = 0;
  std::vector<Page> pages_;
  std::size_t page_ = 0;
  float time_ = 0;  // for how many seconds the present picture of the animation has been shown
  Picture shown_;
};

}  // namespace veloria
