#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/TextLayout.h"

namespace veloria {

// A text with its tags taken out: its characters, the place of each in the original text, and its look.
struct MarkedText {
  std::u32string characters;
  std::vector<std::uint32_t> places;  // has one entry more than `characters`, for the end of the text
  std::vector<int> looks;
  std::vector<TextLayout::Look> allLooks;
};

// Reads the tags <size=N>, <color=yellow> and <color=#F8CB52> and their ends. Unknown tags are ordinary text, and
// without `hasTags` all of them are.
MarkedText ReadMarkedText(std::string_view text, bool hasTags);

}  // namespace veloria
