#pragma once

#include <cstdint>
#include <vector>

namespace veloria {

// Identifies the drawing of a character by its font file and its number in this file.
struct Glyph {
  std::uint16_t face = 0;
  std::uint16_t index = 0;
};

// Measures are fractions of the text size, and y points upward from the base line.
struct GlyphMeasures {
  float advance = 0;
  float left = 0;
  float bottom = 0;
  float right = 0;
  float top = 0;
};

struct GlyphBitmap {
  int left = 0;  // how far the glyph's left edge lies to the right of the writing position
  int top = 0;   // how far the glyph's upper edge lies above the base line
  int width = 0;
  int height = 0;
  bool isColored = false;  // whether the glyph has colours of its own, as emojis do
  // The glyph's pixels: red, green, blue and alpha. The colours are already multiplied by alpha.
  std::vector<std::uint8_t> pixels;
};

}  // namespace veloria
