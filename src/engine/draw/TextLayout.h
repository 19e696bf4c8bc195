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
  Vec2 fit;             // the area into which the text must fit; the text shrinks for this if `smallestSize` is above 0
  float smallestSize = 0;
  bool hasTags = false;
  // Whether the text is stored in reading order, so that its letters must still be joined and ordered.
  bool isLogical = false;
  LineStart start = LineStart::ByWords;
  bool hasPersianDigits = false;
  // Whether the text is centred. The lines of a centred text become about equally long.
  bool isCentred = false;

  bool operator==(const TextStyle&) const = default;
};

// The positions of a text's letters and lines. The first line begins at y 0, and the others follow downward. The x of
// each letter is measured from the left end of its own line, because lines are moved to the left, middle or right only
// when they are drawn.
class TextLayout {
 public:
  struct Placed {
    Glyph glyph;
    float size;
    float x;
    float rise;  // how far an accent or vowel mark is moved upward to fit its letter
    float advance;
    std::uint32_t place;  // the index in the text of the character's first byte
    int look;             // the index in `looks` of the character's size and colour
    bool isRightToLeft;
  };
  struct Line {
    std::size_t begin;  // the index in `glyphs` of the line's first glyph
    std::size_t end;
    float width;
    float baseLine;  // how far the line on which the letters stand lies below the text's top
    float top;
    float height;
    std::uint32_t firstPlace;  // the index in the text of the line's first byte
    std::uint32_t lastPlace;
    bool isRightToLeft;
  };
  // The size and colour that tags, such as <size=20>, give to a part of the text.
  struct Look {
    float scale = 1;
    float size = 0;  // the font size that a tag has set; 0 if none has
    bool hasColor = false;
    Color color;
  };

  std::vector<Placed> glyphs;
  std::vector<Line> lines;
  std::vector<Look> looks;
  Vec2 size;
  bool tearsWords = false;  // whether a word was broken because it is longer than a line

  // Calculates the positions of a text's letters. If this was done before for the same text and style, the earlier
  // result may be returned.
  static std::shared_ptr<const TextLayout> Of(std::string_view text, const TextStyle& style);
};

}  // namespace veloria
