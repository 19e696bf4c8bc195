#pragma once

#include <algorithm>
#include <string>

#include "base/Words.h"

namespace veloria {

// Reads a long text of the services: the Persian words, a line of dashes, then the English words. A text without such a
// line is used for both languages. Blank lines around the words don't count, and lines may end as on Windows.
inline Words BothWords(std::string text) {
  std::erase(text, '\r');
  static const std::string line = "\n---\n";
  const auto trim = [](std::string words) {
    words.erase(words.find_last_not_of('\n') + 1);
    return words.substr(std::min(words.find_first_not_of('\n'), words.size()));
  };
  const std::size_t end = text.find(line);
  if (end == std::string::npos) return Words::Same(trim(text));
  return {.fa = trim(text.substr(0, end)), .en = trim(text.substr(end + line.size()))};
}

}  // namespace veloria
