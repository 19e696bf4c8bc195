#pragma once

#include <algorithm>
#include <string>

#include "base/Words.h"

namespace veloria {

// Reads a long text of the services: the Persian words, a line of dashes, the English words. Without that line it holds
// for both.
inline Words BothWords(const std::string& text) {
  static const std::string line = "\n---\n";
  const std::size_t end = text.find(line);
  if (end == std::string::npos) return Words::Same(text);
  return {.fa = text.substr(0, end),
          .en = text.substr(std::min(text.find_first_not_of('\n', end + line.size()), text.size()))};
}

}  // namespace veloria
