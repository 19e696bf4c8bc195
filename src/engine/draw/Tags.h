#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/TextLayout.h"

namespace veloria {

// A text with its tags taken out: its characters, the index of each in the original text, and its size and colour.
struct MarkedText {
  std::u32string characters;
  // the index of each character in the original text, and one more entry for the end of the text
  std::vector<std::uint32_t> places;
  std::vector<int> looks;
  std::vector<TextLayout::Look> allLooks;
};

// Reads the tags <size=N>, <color=yellow> and <color=#F8CB52> and their end tags. Unknown tags are ordinary text, and
// without `hasTags` all tags are.
MarkedText ReadMarkedText(std::string_view text, bool hasTags);

}  // namespace veloria
