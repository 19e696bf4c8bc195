#pragma once

#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"

namespace veloria {

// Pictures that follow each other again and again: a GIF. It moves wherever its picture is shown.
class Flipbook {
 public:
  // Throws Error when the bytes are no GIF, or one that would fill the memory.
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
  float time_ = 0;  // for which the present page has been seen
  Picture shown_;
};

}  // namespace veloria
