#include "engine/text/Words.h"

#include <algorithm>

#include "base/Unicode.h"

namespace veloria {

namespace {

// Whether a character changes the writing direction of the text after it.
bool TurnsOthers(char32_t sign) { return (sign >= 0x202A && sign <= 0x202E) || (sign >= 0x2066 && sign <= 0x2069); }

}  // namespace

std::string OnlyWords(std::string_view text) {
  constexpr std::size_t longest = 2000;
  constexpr int mostLines = 40;
  std::u32string words;
  int lines = 1;
  for (const char32_t sign : ToUtf32(text)) {
    if (sign == U'\n' && ++lines > mostLines) break;
    if ((sign < U' ' && sign != U'\n') || TurnsOthers(sign)) continue;
    words.push_back(sign);
    if (words.size() > longest) break;
  }
  return ToUtf8(WholeSigns(words, longest));
}

std::string ShortQuote(std::string_view text, std::size_t length, bool mayFill) {
  std::u32string words = ToUtf32(text);
  std::replace(words.begin(), words.end(), U'\n', U' ');
  return words.size() < length + mayFill ? ToUtf8(words) : ToUtf8(WholeSigns(words, length)) + "...";
}

}  // namespace veloria
