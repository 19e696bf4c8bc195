/*
 * Lets the browser draw signs on one hidden canvas and hands them over as measures or pixels. A
 * sign goes through Find first, which stores its text under a number; Measure and Render look the
 * text up by that number. Render has to measure before it draws, because MeasureSign creates the
 * canvas that DrawSign uses.
 */
#include "engine/draw/Emojis.h"

#include <emscripten/em_js.h>

#include <array>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "base/Unicode.h"

namespace veloria {

namespace {

// The browser writes a sign on a small canvas that nobody sees, white where the sign has no colours of its own.
EM_JS(void, MeasureSign, (const char* sign, float size, float* edges), {
  Module.signs = Module.signs || document.createElement('canvas').getContext('2d', {willReadFrequently : true});
  Module.signs.font = size + 'px system-ui, sans-serif';
  const found = Module.signs.measureText(UTF8ToString(sign));
  HEAPF32.set(
      [
        found.width, -found.actualBoundingBoxLeft, found.actualBoundingBoxRight, found.actualBoundingBoxAscent,
        -found.actualBoundingBoxDescent
      ],
      edges >> 2);
});

// Setting the width also resets the font and the colour, so both are set after it. `pixels` needs
// room for width * height * 4 bytes.
EM_JS(void, DrawSign, (const char* sign, float size, int left, int top, int width, int height, void* pixels), {
  const {canvas} = Module.signs;
  canvas.width = width;  // this also empties the canvas
  canvas.height = height;
  Module.signs.font = size + 'px system-ui, sans-serif';
  Module.signs.fillStyle = 'white';
  Module.signs.fillText(UTF8ToString(sign), -left, top);
  HEAPU8.set(Module.signs.getImageData(0, 0, width, height).data, pixels);
});

}  // namespace

// The signs that were asked for so far. The number of a sign is its place in `texts`.
struct Emojis::Inside {
  std::vector<std::string> texts{""};
  std::map<std::u32string, std::uint16_t, std::less<>> numbers;
};

Emojis::Emojis() : inside_(std::make_unique<Inside>()) {}
Emojis::~Emojis() = default;

std::uint16_t Emojis::Find(std::u32string_view characters) {
  const auto found = inside_->numbers.find(characters);
  if (found != inside_->numbers.end()) return found->second;
  const std::uint16_t number = static_cast<std::uint16_t>(inside_->texts.size());
  // Measure reads the text by its number, so the text has to be stored first. Characters that
  // don't join are remembered with 0, and so are measured only once.
  inside_->texts.push_back(ToUtf8(characters));
  // Several characters that the phone doesn't join would need room for more than one.
  const bool isJoined = characters.size() == 1 || Measure(number).advance < 1.8f;
  return inside_->numbers[std::u32string(characters)] = isJoined ? number : 0;
}

GlyphMeasures Emojis::Measure(std::uint16_t index) {
  constexpr float size = 64;
  std::array<float, 5> edges{};
  MeasureSign(inside_->texts[index].c_str(), size, edges.data());
  // Edges in pixels become parts of the font size: 80 pixels at size 64 give 1.25.
  for (float& edge : edges) edge /= size;
  const auto [advance, left, right, top, bottom] = edges;
  return {.advance = advance, .left = left, .bottom = bottom, .right = right, .top = top};
}

GlyphBitmap Emojis::Render(std::uint16_t index, float size) {
  const std::string& text = inside_->texts[index];
  std::array<float, 5> edges{};
  MeasureSign(text.c_str(), size, edges.data());
  const auto [advance, left, right, top, bottom] = edges;
  GlyphBitmap bitmap;
  // One spare pixel on each side keeps soft edges: ink from 0.3 to 10.2 gives left = -1 and width
  // = 13.
  bitmap.left = static_cast<int>(std::floor(left)) - 1;
  bitmap.top = static_cast<int>(std::ceil(top)) + 1;
  bitmap.width = static_cast<int>(std::ceil(right)) + 1 - bitmap.left;
  bitmap.height = bitmap.top + 1 - static_cast<int>(std::floor(bottom));
  // Without ink all edges are 0, and the margins alone make 2 by 2 pixels.
  if (bitmap.width <= 2 || bitmap.height <= 2) return {};
  bitmap.pixels.resize(static_cast<std::size_t>(bitmap.width) * bitmap.height * 4);
  DrawSign(text.c_str(), size, bitmap.left, bitmap.top, bitmap.width, bitmap.height, bitmap.pixels.data());
  for (std::size_t i = 0; i < bitmap.pixels.size(); i += 4) {
    std::uint8_t* const pixel = &bitmap.pixels[i];
    // This test has to come before the multiplication, which turns white with an alpha of 128 into
    // 128, so that soft white edges would count as coloured.
    bitmap.isColored |= pixel[3] > 0 && (pixel[0] < 250 || pixel[1] < 250 || pixel[2] < 250);
    for (int channel = 0; channel < 3; ++channel) pixel[channel] = pixel[channel] * pixel[3] / 255;
  }
  return bitmap;
}

}  // namespace veloria
