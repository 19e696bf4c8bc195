#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/draw/Ligatures.h"
#include "engine/draw/Text.h"

namespace veloria {

// Identifies the drawing of a character by its font file and its number in this file.
struct Glyph {
  std::uint16_t face = 0;
  std::uint16_t index = 0;
};

// The system's fonts that the game uses. Where one font lacks a character, another one provides it. Measures are
// fractions of the text size, and y points upward from the base line.
class Fonts {
 public:
  struct Measures {
    float advance = 0;
    float left = 0;
    float bottom = 0;
    float right = 0;
    float top = 0;
  };
  struct Bitmap {
    int left = 0;  // how far the glyph's left edge lies to the right of the writing position
    int top = 0;   // how far the glyph's upper edge lies above the base line
    int width = 0;
    int height = 0;
    bool isColored = false;  // whether the glyph has colours of its own, as emojis do
    // The glyph's pixels: red, green, blue and alpha. The colours are already multiplied by alpha.
    std::vector<std::uint8_t> pixels;
  };
  static constexpr float digitHeight = 0.714f;

  // Returns the only object of this class. The first call opens the fonts, and throws Error if they are missing.
  static Fonts& Get();
  ~Fonts();

  // Finds the glyph of a character. `isPicture` tells that the writer wants an old symbol, such as a heart, to look
  // like an emoji.
  Glyph Find(char32_t character, Font font, bool isPicture = false);
  // Finds the single emoji that several characters form, such as the two letters of a flag. If there is none, the
  // result's index is 0.
  Glyph FindJoined(std::u32string_view characters) const;
  const Measures& Measure(Glyph glyph);
  Bitmap Render(Glyph glyph, float size, int phase);

 private:
  Fonts();
  // Finds the number of a character's glyph in a font file. Gives 0 if the file doesn't have the character.
  std::uint16_t FindIn(std::uint16_t face, char32_t character);
  // Whether a glyph is the Persian zero. In Noto Sans Arabic that is a small diamond, which looks like a dot or like
  // the suit. So it is drawn as a ring that is half as large again.
  bool IsPersianZero(Glyph glyph);
  Bitmap RenderEmoji(Glyph glyph, float size);

  struct Face;
  std::vector<Face> faces_;
  std::vector<std::uint16_t> chains_[2];
  std::optional<std::uint16_t> emojis_;
  std::optional<Ligatures> joinedEmojis_;
};

}  // namespace veloria
