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
  if (std::ranges::any_of(drawn, IsLatin) && std::ranges::none_of(drawn, IsJoinedLetter)) return;
  for (std::size_t begin = 0, end; begin < drawn.size(); begin = end + 1) {
    end = std::min(drawn.find(U' ', begin), drawn.size());
    const std::ranges::subrange word(drawn.begin() + begin, drawn.begin() + end);
    if (std::ranges::any_of(word, IsLatin)) continue;
    // A single point stands between the parts of a number, as in "1.5". With more of them it is a version or a date.
    const bool isDecimal = std::ranges::count(word, U'.') == 1 && word.front() != U'.' && word.back() != U'.';
    bool hasDigits = false;
    for (char32_t& character : word) {
      if (character < U'0' || character > U'9') continue;
      character += U'۰' - U'0';
      hasDigits = true;
    }
    std::ranges::replace(word, U'%', U'٪');
    if (isDecimal && hasDigits) std::ranges::replace(word, U'.', U'٫');
  }
}

}  // namespace veloria
