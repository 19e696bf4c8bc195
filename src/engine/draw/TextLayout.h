#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/draw/Bidi.h"
#include "engine/draw/Fonts.h"

namespace veloria {

// All that decides where the letters of a text go.
struct TextStyle {
  float fontSize = 26;
  Font font = Font::Regular;
  float lineHeight = 1.4f;
  float wrapWidth = 0;  // 0: lines are as long as they are
  Vec2 fit;             // shrinks until it fits into this, if smallestSize is above 0
  float smallestSize = 0;
  bool hasTags = false;
  bool isLogical = false;  // joins and orders the letters itself
  LineStart start = LineStart::ByWords;
  bool hasPersianDigits = false;
  bool isCentred = false;  // the game's own words break into lines of about one length

  bool operator==(const TextStyle&) const = default;
};

// A text as it is drawn: glyphs on lines. The first line begins at y 0, downward; each line's x counts from its own
// left end, so that alignment is left to the drawing.
class TextLayout {
 public:
  struct Placed {
    Glyph glyph;
    float size;
    float x;
    float rise;  // above the base line, for marks
    float advance;
    std::uint32_t place;  // of the character's first byte in the text
    int look;             // into `looks`
    bool isRightToLeft;
  };
  struct Line {
    std::size_t begin;  // into `glyphs`
    std::size_t end;
    float width;
    float baseLine;  // below the top
    float top;
    float height;
    std::uint32_t firstPlace;  // bytes of the text
    std::uint32_t lastPlace;
    bool isRightToLeft;
  };
  // What tags set apart from the rest.
  struct Look {
    float scale = 1;
    float size = 0;  // above 0: in place of the text's own
    bool hasColor = false;
    Color color;
  };

  std::vector<Placed> glyphs;
  std::vector<Line> lines;
  std::vector<Look> looks;
  Vec2 size;
  bool tearsWords = false;  // where one is longer than a line

  // Laid out now, or found among those of before.
  static std::shared_ptr<const TextLayout> Of(std::string_view text, const TextStyle& style);
};

}  // namespace veloria
