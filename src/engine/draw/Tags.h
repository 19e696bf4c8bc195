#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/TextLayout.h"

namespace veloria {

// A text taken apart: its characters, where each begins in the text, and what its tags make of it.
struct MarkedText {
  std::u32string characters;
  std::vector<std::uint32_t> places;  // one more than characters: the text's end
  std::vector<int> looks;
  std::vector<TextLayout::Look> allLooks;
};

// Reads <size=N>, <color=yellow> and <color=#F8CB52> with their ends; without `hasTags` they are text like any other,
// as are tags that nobody knows.
MarkedText ReadMarkedText(std::string_view text, bool hasTags);

}  // namespace veloria
