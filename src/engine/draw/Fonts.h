#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/draw/Emojis.h"
#include "engine/draw/Glyph.h"
#include "engine/draw/Text.h"

namespace veloria {

// The system's fonts that the game uses. Where one font lacks a character, another one provides it.
class Fonts {
 public:
  using Measures = GlyphMeasures;
  using Bitmap = GlyphBitmap;
  static constexpr float digitHeight = 0.714f;

  // Returns the only object of this class. The first call opens the fonts, and throws Error if they are missing.
  static Fonts& Get();
  ~Fonts();

  // Finds the glyph of a character. `isPicture` tells that the writer wants an old symbol, such as a heart, to look
  // like an emoji.
  Glyph Find(char32_t character, Font font, bool isPicture = false);
  // Finds the single emoji that several characters form, such as the two letters of a flag. If there is none, the
  // result's index is 0.
  Glyph FindJoined(std::u32string_view characters) { return {emojis, emojis_.Find(characters)}; }
  const Measures& Measure(Glyph glyph);
  Bitmap Render(Glyph glyph, float size, int phase);

 private:
  static constexpr std::uint16_t emojis = 255;  // stands for `emojis_` among the numbers of font files

  Fonts();
  // Finds the number of a character's glyph in a font file. Gives 0 if the file doesn't have the character.
  std::uint16_t FindIn(std::uint16_t face, char32_t character);
  // Whether a glyph is the Persian zero. In Noto Sans Arabic that is a small diamond, which looks like a dot or like
  // the suit. So it is drawn as a ring that is half as large again.
  bool IsPersianZero(Glyph glyph);

  struct Face;
  std::vector<Face> faces_;
  std::vector<std::uint16_t> chains_[2];
  Emojis emojis_;
  std::unordered_map<std::uint16_t, Measures> emojiMeasures_;
};

}  // namespace veloria
