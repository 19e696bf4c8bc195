#pragma once

#include <string>

#include "base/Trim.h"
#include "base/Words.h"

namespace veloria {

// Splits a long text from the server into its two languages: first come the Persian words, then a line of dashes, then
// the English words. A text without such a line is used for both languages. Blank lines around the words don't count,
// and lines may end as on Windows.
inline Words BothWords(std::string text) {
  std::erase(text, '\r');
  static const std::string line = "\n---\n";
  const auto trim = [](std::string_view words) { return std::string(Trim(words, "\n")); };
  const std::size_t end = text.find(line);
  if (end == std::string::npos) return Words::Same(trim(text));
  const std::string_view both = text;
  return {.fa = trim(both.substr(0, end)), .en = trim(both.substr(end + line.size()))};
}

}  // namespace veloria
