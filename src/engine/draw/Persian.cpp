#include "engine/draw/Persian.h"

#include <fribidi.h>

#include <vector>

#include "base/Unicode.h"

namespace veloria {

namespace {

std::u32string ShapeLine(const std::u32string& line) {
  if (line.empty()) return line;
  std::vector<FriBidiChar> logical(line.begin(), line.end());
  std::vector<FriBidiChar> visual(line.size() + 1);
  FriBidiParType direction = FRIBIDI_PAR_RTL;
  const auto length = static_cast<FriBidiStrIndex>(line.size());
  if (!fribidi_log2vis(logical.data(), length, &direction, visual.data(), nullptr, nullptr, nullptr)) return line;
  std::u32string shaped(visual.begin(), visual.begin() + length);
  // Joined letters leave marks behind that stand for nothing.
  std::erase_if(shaped,
                [](char32_t c) { return c == FRIBIDI_CHAR_FILL || fribidi_get_bidi_type(c) == FRIBIDI_TYPE_BN; });
  return shaped;
}

}  // namespace

std::string ShapePersian(std::string_view text) {
  const std::u32string logical = ToUtf32(text);
  std::u32string shaped;
  std::size_t begin = 0;
  while (true) {
    const std::size_t end = std::min(logical.find(U'\n', begin), logical.size());
    shaped += ShapeLine(logical.substr(begin, end - begin));
    if (end == logical.size()) return ToUtf8(shaped);
    shaped += U'\n';
    begin = end + 1;
  }
}

}  // namespace veloria
