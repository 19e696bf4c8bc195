#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/draw/Bidi.h"
#include "engine/draw/Fonts.h"

namespace veloria {

// Everything that decides on the positions of a text's letters.
struct TextStyle {
  float fontSize = 26;
  Font font = Font::Regular;
  float lineHeight = 1.4f;
  float wrapWidth = 0;  // the width at which lines are broken; 0 means that lines are as long as they need to be
  Vec2 fit;             // the size into which the text must fit; it shrinks to do so if smallestSize is above 0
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
    float rise;  // how far an accent or vowel mark lies above the base line
    float advance;
    std::uint32_t place;  // the index in the text of the character's first byte
    int look;             // the index in `looks` of the character's size and colour
    bool isRightToLeft;
  };
  struct Line {
    std::size_t begin;  // the index in `glyphs` of the line's first glyph
    std::size_t end;
    float width;
    float baseLine;  // the distance of the base line from the top
    float top;
    float height;
    std::uint32_t firstPlace;  // the index in the text of the line's first byte
    std::uint32_t lastPlace;
    bool isRightToLeft;
  };
  // The size and colour that tags give to a part of the text.
  struct Look {
    float scale = 1;
    float size = 0;  // the font size that a tag has set; 0 keeps the text's own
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
