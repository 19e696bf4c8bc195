#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Replaces every occurrence of `part` in a text.
inline std::string ReplaceAll(std::string text, std::string_view part, std::string_view replacement) {
  for (std::size_t at = text.find(part); at != text.npos; at = text.find(part, at + replacement.size())) {
    text.replace(at, part.size(), replacement);
  }
  return text;
}

}  // namespace veloria
