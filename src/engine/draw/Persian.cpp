#include "engine/draw/Persian.h"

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

}  // namespace veloria
