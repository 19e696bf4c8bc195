#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/draw/Ligatures.h"
#include "engine/draw/Text.h"

namespace veloria {

// A drawn character: the font file that has it, and its number there.
struct Glyph {
  std::uint16_t face = 0;
  std::uint16_t index = 0;
};

// The fonts of the system, each with a chain of others that fill its gaps. Measures are parts of the text size, y
// upward from the base line.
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
    bool isColored = false;            // has its own colours, as emojis do
    std::vector<std::uint8_t> pixels;  // red, green, blue, alpha; colours already multiplied by alpha
  };
  static constexpr float digitHeight = 0.714f;

  // Opened at the first use; throws Error when the fonts are missing.
  static Fonts& Get();
  ~Fonts();

  // `isPicture`: its writer wants an old sign, such as a heart, to look like the emojis.
  Glyph Find(char32_t character, Font font, bool isPicture = false);
  // The one emoji that these characters make together, such as the two letters of a flag; index 0 when there is none.
  Glyph FindJoined(std::u32string_view characters) const;
  const Measures& Measure(Glyph glyph);
  Bitmap Render(Glyph glyph, float size, int phase);

 private:
  Fonts();
  // 0 when the face doesn't have it.
  std::uint16_t FindIn(std::uint16_t face, char32_t character);
  Bitmap RenderEmoji(Glyph glyph, float size);

  struct Face;
  std::vector<Face> faces_;
  std::vector<std::uint16_t> chains_[2];
  std::optional<std::uint16_t> emojis_;
  std::optional<Ligatures> joinedEmojis_;
};

}  // namespace veloria
