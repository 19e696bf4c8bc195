#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/TextLayout.h"

namespace veloria {

// A text without its tags, such as <size=20>. For each character it tells the index in the original text, and the size
// and colour that the tags have set.
struct MarkedText {
  std::u32string characters;
  // The index of each character in the original text, and one more entry for the end of the text.
  std::vector<std::uint32_t> places;
  std::vector<int> looks;
  std::vector<TextLayout::Look> allLooks;
};

// Reads a text with the tags <size=N>, <color=yellow> and <color=#F8CB52> and their end tags. Unknown tags stay in the
// text, and so do all tags if `hasTags` is false.
MarkedText ReadMarkedText(std::string_view text, bool hasTags);

}  // namespace veloria
