#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/Glyph.h"

namespace veloria {

// Draws emojis, which have colours of their own. In a browser, which has only a part of the fonts for letters, it draws
// all other signs as well.
class Emojis {
 public:
  Emojis();
  ~Emojis();

  // The number of the picture for one character, or for several that form a single emoji, such as a flag. Gives 0 if
  // there is none.
  std::uint16_t Find(std::u32string_view characters);
  GlyphMeasures Measure(std::uint16_t index);
  GlyphBitmap Render(std::uint16_t index, float size);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
