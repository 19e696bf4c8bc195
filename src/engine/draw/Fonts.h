#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/draw/Ligatures.h"
#include "engine/draw/Text.h"

namespace veloria {

// A character's drawing: the font file that holds it, and its number there.
struct Glyph {
  std::uint16_t face = 0;
  std::uint16_t index = 0;
};

// The system's fonts, with others that fill their gaps. Measures are fractions of the text size, and y points upward
// from the base line.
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
    int left = 0;  // from the pen
    int top = 0;   // from the base line up to the first row
    int width = 0;
    int height = 0;
    bool isColored = false;            // whether the glyph has colours of its own, as emojis do
    std::vector<std::uint8_t> pixels;  // red, green, blue and alpha; the colours are already multiplied by alpha
  };
  static constexpr float digitHeight = 0.714f;

  // Opens the fonts at the first call. Throws Error if they are missing.
  static Fonts& Get();
  ~Fonts();

  // Finds the glyph of a character. `isPicture` tells that the writer wants an old sign, such as a heart, to look like
  // an emoji.
  Glyph Find(char32_t character, Font font, bool isPicture = false);
  // Finds the single emoji that several characters form, such as the two letters of a flag. If there is none, its index
  // is 0.
  Glyph FindJoined(std::u32string_view characters) const;
  const Measures& Measure(Glyph glyph);
  Bitmap Render(Glyph glyph, float size, int phase);

 private:
  Fonts();
  // Gives 0 if the font file doesn't have the character.
  std::uint16_t FindIn(std::uint16_t face, char32_t character);
  Bitmap RenderEmoji(Glyph glyph, float size);

  struct Face;
  std::vector<Face> faces_;
  std::vector<std::uint16_t> chains_[2];
  std::optional<std::uint16_t> emojis_;
  std::optional<Ligatures> joinedEmojis_;
};

}  // namespace veloria
