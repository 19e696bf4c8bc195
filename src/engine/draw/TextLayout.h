#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/draw/Bidi.h"
#include "engine/draw/Fonts.h"

namespace veloria {

// Everything that decides where the letters of a text go.
struct TextStyle {
  float fontSize = 26;
  Font font = Font::Regular;
  float lineHeight = 1.4f;
  float wrapWidth = 0;  // 0 means that lines are as long as they need to be
  Vec2 fit;             // the text shrinks until it fits into this size, if smallestSize is above 0
  float smallestSize = 0;
  bool hasTags = false;
  bool isLogical = false;  // whether the letters still have to be joined and ordered
  LineStart start = LineStart::ByWords;
  bool hasPersianDigits = false;
  // Whether the text is centred. The lines of a centred text become about equally long.
  bool isCentred = false;

  bool operator==(const TextStyle&) const = default;
};

// A text that is ready to be drawn: glyphs on lines. The first line begins at y 0, downward. The x of each line begins
// at the line's own left end, so that alignment is left to the drawing.
class TextLayout {
 public:
  struct Placed {
    Glyph glyph;
    float size;
    float x;
    float rise;  // how far a mark lies above the base line
    float advance;
    std::uint32_t place;  // the place in the text of the character's first byte
    int look;             // the number of the look in `looks`
    bool isRightToLeft;
  };
  struct Line {
    std::size_t begin;  // the index in `glyphs` of the line's first glyph
    std::size_t end;
    float width;
    float baseLine;  // the distance of the base line from the top
    float top;
    float height;
    std::uint32_t firstPlace;  // the line's first byte in the text
    std::uint32_t lastPlace;
    bool isRightToLeft;
  };
  // The look that tags give to a part of the text.
  struct Look {
    float scale = 1;
    float size = 0;  // if above 0, the font size in place of the text's own
    bool hasColor = false;
    Color color;
  };

  std::vector<Placed> glyphs;
  std::vector<Line> lines;
  std::vector<Look> looks;
  Vec2 size;
  bool tearsWords = false;  // whether a word is longer than a line, and was broken

  // Lays out a text. If the same text was laid out before, the earlier result may be used again.
  static std::shared_ptr<const TextLayout> Of(std::string_view text, const TextStyle& style);
};

}  // namespace veloria
