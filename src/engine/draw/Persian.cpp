/*
 * Prepares Persian text for drawing: one function shapes the letters and puts them into visual
 * order line by line, the other replaces digits, percent signs and decimal points in place.
 */
#include "engine/draw/Persian.h"

#include <algorithm>

#include "base/Unicode.h"
#include "engine/draw/Bidi.h"

namespace veloria {

std::string ShapePersian(std::string_view text) {
  const std::u32string logical = ToUtf32(text);
  std::u32string display;
  std::size_t begin = 0;
  while (true) {
    const std::size_t end = std::min(logical.find(U'\n', begin), logical.size());
    // Each line is shaped alone, so no character moves across a line break, and places count from
    // the line's beginning.
    const ShapedParagraph line = ShapeParagraph(logical.substr(begin, end - begin));
    for (const int place : line.VisualOrder(0, end - begin)) {
      if (line.characters[place] != ShapedParagraph::nothing) display += line.characters[place];
    }
    if (end == logical.size()) return ToUtf8(display);
    display += U'\n';
    begin = end + 1;
  }
}

void UsePersianDigits(std::u32string& drawn) {
  // Purely Latin texts stay as they are. Mixed ones are decided word by word below, and "12%"
  // without any letters is converted.
  if (std::ranges::any_of(drawn, IsLatin) && std::ranges::none_of(drawn, IsJoinedLetter)) return;
  for (std::size_t begin = 0, end; begin < drawn.size(); begin = end + 1) {
    end = std::min(drawn.find(U' ', begin), drawn.size());
    const std::ranges::subrange word(drawn.begin() + begin, drawn.begin() + end);
    if (std::ranges::any_of(word, IsLatin)) continue;
    for (char32_t& character : word) {
      if (character >= U'0' && character <= U'9') character += U'۰' - U'0';
    }
    std::ranges::replace(word, U'%', U'٪');
    // A single point between two digits is a decimal point, as in "1.5". With more of them it is a version or a date.
    if (std::ranges::count(word, U'.') != 1) continue;
    const auto point = std::ranges::find(word, U'.');
    const auto isDigit = [](char32_t character) { return character >= U'۰' && character <= U'۹'; };
    const bool isInside = point != word.begin() && point + 1 != word.end();
    // The digits are already Persian here. `isInside` must be tested first, since "5." has nothing
    // after its point.
    if (isInside && isDigit(point[-1]) && isDigit(point[1])) *point = U'٫';
  }
}

}  // namespace veloria
